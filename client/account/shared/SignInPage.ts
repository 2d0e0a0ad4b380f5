import { lazyPage } from '#client/core/navigation/lazyPage.ts'

/** All ways to get a session, for a page that strangers open. Draw it within a `Suspense`. */
export const SignInPage = lazyPage(() => import('#client/account/sign-in/AuthScreen.tsx'), 'SignInPage')
/** Stands in the place of such a page until somebody has replaced the password that they were given. */
export const PasswordPage = lazyPage(() => import('#client/account/pages/ForcePasswordChange.tsx'), 'PasswordPage')
