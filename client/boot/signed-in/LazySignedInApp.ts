import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { readCachedUser } from '#client/core/session/sessionUser.ts'
import { readSimpleView } from '#client/dashboards/shared/simpleView.ts'
import { readViewportMode } from '#client/ui/viewport/viewportSize.ts'

/** The frame and all that belongs to it: who has not signed in yet does not need to wait for it. */
export const LazySignedInApp = lazyPage(async () => {
  const isWide = readViewportMode() === 'desktop'
  const isSimple = readSimpleView(readCachedUser()).enabled
  const [app] = await Promise.all([
    import('#client/boot/signed-in/SignedInApp.tsx'),
    isWide ? (isSimple ? loadSimpleFrame() : loadFrame()) : loadPhoneFrame(),
  ])
  return app
}, 'SignedInApp')

async function loadPhoneFrame() {
  const [{ LazyPhoneTabs }] = await Promise.all([
    import('#client/shell/frame/LazyPhoneTabs.ts'),
    import('#client/shell/frame/PhoneTabs.tsx'),
  ])
  await LazyPhoneTabs.preload()
}

async function loadSimpleFrame() {
  const [{ preloadSlot }, { LazySimpleNavigation }] = await Promise.all([
    import('#client/ui/frame/Slot.tsx'),
    import('#client/shell/simple/LazySimpleNavigation.ts'),
    import('#client/shell/simple/SimpleNavigation.tsx'),
  ])
  await Promise.all([preloadSlot('TopBar'), LazySimpleNavigation.preload()])
}

const parts = import.meta.glob('../../**/{Sidebar,SidebarConversations,TopBar}.slot.tsx')

/** So that the frame appears in one piece. All of it is on its way at once, before the places know who fills them. */
async function loadFrame() {
  const [{ preloadSlot }] = await Promise.all([
    import('#client/ui/frame/Slot.tsx'),
    ...Object.values(parts).map(load => load()),
  ])
  await Promise.all([preloadSlot('Sidebar'), preloadSlot('SidebarConversations'), preloadSlot('TopBar')])
}
