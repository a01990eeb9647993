// How pages come to the screen. A page asks its `Nav` (in `@/app/nav`), which hands on to the `NavStack` that the page lies
// in: the app's own, a tab's or a modal's. The stack has `PageLoader` fetch the new page's code, and a `View` makes the page.
// `Layers` opens the modals, each with a stack of its own, and knows what else lies over the pages. Services, which lie in no
// stack, use `Navigation`. The phone's back button and the browser's (`back-button.ts`) leave what `Layers` has on top, and
// `address.ts` writes the shown page into the URL.
export { forgetPages, updateAddress } from './address';
export { catchBackButton } from './back-button';
export { Layers } from './layers';
export { NavStack } from './nav-stack';
export { Navigation } from './navigation';
export { PageLoader } from './page-loader';
