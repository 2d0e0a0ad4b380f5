import AuthScreen from '#client/account/sign-in/AuthScreen.tsx'

/** Stands in the place of every page while nobody is signed in. */
export default AuthScreen
