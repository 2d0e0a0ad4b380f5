import { useText } from '#client/crm/foundation/offline/copy.ts'
import { offlineCopy } from '#client/crm/foundation/offline/offlineCopy.ts'
import { offlineEdits } from '#client/crm/foundation/offline/offlineEdits.ts'
import { visitJournal } from '#client/crm/visits/shared/visitJournal.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'

/** Closes the records that somebody has taken along, and their journal too. It asks first if that would lose something. */
export function useClearOffline({ withJournal = false } = {}) {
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
    const isUnsaved = offlineEdits.areUnsaved() || (withJournal && visitJournal.isUnsaved())
    if (isUnsaved && !(await isSure())) return
    offlineCopy.clear()
    if (withJournal) visitJournal.clear()
  }
}
