import { useText } from '#client/crm/foundation/offline/copy.ts'
import { offlineCopy } from '#client/crm/foundation/offline/offlineCopy.ts'
import { offlineEdits } from '#client/crm/foundation/offline/offlineEdits.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'

/** Closes the records that somebody has taken along, and answers whether it has. It asks first if that would lose something. */
export function useClearOffline() {
  const t = useText()
  const { confirm } = useAppDialogs()
  const isSure = () =>
    confirm({
      title: t('Discard your changes?'),
      description: t('They are not in the file yet.'),
      confirmLabel: t('Discard'),
      tone: 'danger',
    })
  return async () => {
    if (offlineEdits.areUnsaved() && !(await isSure())) return false
    offlineCopy.clear()
    return true
  }
}
