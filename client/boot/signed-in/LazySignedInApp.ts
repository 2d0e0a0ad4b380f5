import { lazyPage } from '#client/core/navigation/lazyPage.ts'

/** The frame and all that belongs to it: who has not signed in yet does not need to wait for it. */
export const LazySignedInApp = lazyPage(() => import('#client/boot/signed-in/SignedInApp.tsx'), 'SignedInApp')
