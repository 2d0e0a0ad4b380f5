import { preloadPage } from '#client/core/navigation/pageRegistry.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { dismissSwitchHint, useSimpleView } from '#client/dashboards/shared/simpleView.ts'
import { textIn } from '#client/shell/simple/copy.ts'
import { LazySimpleNavigation } from '#client/shell/simple/LazySimpleNavigation.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { preloadSlot } from '#client/ui/frame/Slot.tsx'

/** So that the other view is there in one piece when somebody goes to it. */
export const preloadView = (isSimple: boolean) =>
  isSimple
    ? Promise.all([LazySimpleNavigation.preload(), preloadPage('SimpleDashboard')])
    : Promise.all([preloadSlot('Sidebar'), preloadSlot('SidebarConversations')])

/** The way from the simple view to the advanced one and back, for a button that leads there. */
export function useViewSwitch() {
  const { available, enabled, busy, setEnabled } = useSimpleView()
  async function turn(isSimple: boolean) {
    try {
      await preloadView(isSimple)
      await setEnabled(isSimple)
      dismissSwitchHint()
    } catch (error) {
      toast({
        variant: 'destructive',
        title: textIn()('The view could not be changed'),
        description: localizeUiError(error),
      })
    }
  }
  return { available, isSimple: enabled, busy, turn }
}
