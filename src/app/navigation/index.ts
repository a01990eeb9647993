// What the rest of the app uses of it. Pages have `Nav`, from `@/app/nav`.
export { NavStack } from './nav-stack';
export { Navigation } from './navigation';
export { PageLoader } from './page-loader';
