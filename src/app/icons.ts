import { Pipe, type PipeTransform } from '@angular/core';

/** Names that the platform still sends from an older icon set, and their successors. */
const successors: Record<string, string> = {
  'appstore': 'logo-apple-appstore',
  'arrow-dropdown': 'caret-down',
  'arrow-dropdown-circle': 'chevron-down-circle',
  'arrow-dropleft': 'caret-back',
  'arrow-dropleft-circle': 'chevron-back-circle',
  'arrow-dropright': 'caret-forward',
  'arrow-dropright-circle': 'chevron-forward-circle',
  'arrow-dropup': 'caret-up',
  'arrow-dropup-circle': 'chevron-up-circle',
  'arrow-round-back': 'arrow-back',
  'arrow-round-down': 'arrow-down',
  'arrow-round-forward': 'arrow-forward',
  'arrow-round-up': 'arrow-up',
  'bowtie': 'shirt',
  'chatboxes': 'chatbox-ellipses',
  'clock': 'time',
  'closed-captioning': 'text',
  'contact': 'person-circle',
  'contacts': 'people',
  'done-all': 'checkmark-done',
  'fastforward': 'play-forward',
  'filing': 'file-tray-full',
  'fingerprint': 'finger-print',
  'game-controller-a': 'game-controller',
  'game-controller-b': 'game-controller',
  'hand': 'hand-left',
  'heart-empty': 'heart-outline',
  'jet': 'airplane',
  'list-box': 'list',
  'lock': 'lock-closed',
  'logo-googleplus': 'logo-google',
  'microphone': 'mic',
  'more': 'ellipsis-vertical',
  'no-smoking': 'ban',
  'outlet': 'power',
  'paper': 'newspaper',
  'photos': 'images',
  'pie': 'pie-chart',
  'plane': 'airplane',
  'qr-scanner': 'scan',
  'quote': 'chatbox-ellipses',
  'redo': 'arrow-redo',
  'reorder': 'reorder-three',
  'return-left': 'return-up-back',
  'return-right': 'return-up-forward',
  'reverse-camera': 'camera-reverse',
  'rewind': 'play-back',
  'share-alt': 'share-social',
  'skip-backward': 'play-skip-back',
  'skip-forward': 'play-skip-forward',
  'stats': 'stats-chart',
  'swap': 'swap-horizontal',
  'switch': 'toggle',
  'undo': 'arrow-undo',
  'unlock': 'lock-open',
  'volume-down': 'volume-low',
  'volume-up': 'volume-high',
};

/** The icon's name in the set that the app ships. Any other name of that set stays as it is. */
function iconName(name: string): string {
  const [, base = name, outline = ''] = /^(?:ios-|md-)?(.+?)(-outline)?$/.exec(name) ?? [];
  return (successors[base] ?? base) + outline;
}

/** For names that come from the platform: `<ion-icon [name]="entry.icon | icon" />`. */
@Pipe({ name: 'icon' })
export class IconPipe implements PipeTransform {
  transform(name: string | null | undefined): string {
    return iconName(name ?? '');
  }
}
