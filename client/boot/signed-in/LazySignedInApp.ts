import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { preloadSlot } from '#client/shell/shared/Slot.tsx'
import { describeViewport } from '#client/ui/viewport/viewportSize.ts'

/** The frame and all that belongs to it: who has not signed in yet does not need to wait for it. */
export const LazySignedInApp = lazyPage(async () => {
  const isWide = describeViewport().mode === 'desktop'
  const [app] = await Promise.all([
    import('#client/boot/signed-in/SignedInApp.tsx'),
    isWide && preloadSlot('Sidebar'), // so that the frame appears in one piece
  ])
  return app
}, 'SignedInApp')
