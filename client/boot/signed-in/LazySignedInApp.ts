import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { readViewportMode } from '#client/ui/viewport/viewportSize.ts'

/** The frame and all that belongs to it: who has not signed in yet does not need to wait for it. */
export const LazySignedInApp = lazyPage(async () => {
  const isWide = readViewportMode() === 'desktop'
  const [app] = await Promise.all([import('#client/boot/signed-in/SignedInApp.tsx'), isWide && loadFrame()])
  return app
}, 'SignedInApp')

const parts = import.meta.glob('../../**/{Sidebar,SidebarConversations,TopBar}.slot.tsx')

/** So that the frame appears in one piece. All of it is on its way at once, before the places know who fills them. */
async function loadFrame() {
  const [{ preloadSlot }] = await Promise.all([
    import('#client/shell/shared/Slot.tsx'),
    ...Object.values(parts).map(load => load()),
  ])
  await Promise.all([preloadSlot('Sidebar'), preloadSlot('SidebarConversations'), preloadSlot('TopBar')])
}
