import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { describeViewport } from '#client/ui/viewport/viewportSize.ts'

/** The frame and all that belongs to it: who has not signed in yet does not need to wait for it. */
export const LazySignedInApp = lazyPage(async () => {
  const isWide = describeViewport().mode === 'desktop'
  const [app] = await Promise.all([import('#client/boot/signed-in/SignedInApp.tsx'), isWide && loadSidebar()])
  return app
}, 'SignedInApp')

/** So that the frame appears in one piece. */
async function loadSidebar() {
  const { preloadSlot } = await import('#client/shell/shared/Slot.tsx')
  await preloadSlot('Sidebar')
}
