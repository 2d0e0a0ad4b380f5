import { useEffect, useState, useSyncExternalStore } from 'react'
import { useText } from '#client/crm/foundation/offline/copy.ts'
import CrmOfflineRecords from '#client/crm/foundation/offline/CrmOfflineRecords.tsx'
import { useOfflineCopy } from '#client/crm/foundation/offline/offlineCopy.ts'
import { offlineEdits } from '#client/crm/foundation/offline/offlineEdits.ts'
import { useClearOffline } from '#client/crm/foundation/offline/useClearOffline.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useVisitJournal, visitJournal } from '#client/crm/visits/shared/visitJournal.ts'
import VisitJournal from '#client/crm/visits/shared/VisitJournal.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** What people can do in the CRM while the server can not be reached. They finish it when the connection is back. */
export default function WithoutConnection() {
  const t = useText()
  const { state, wait } = useCrmGate()
  const { pack } = useOfflineCopy()
  const edits = useSyncExternalStore(offlineEdits.subscribe, offlineEdits.getSnapshot)
  const [earlier] = useState(edits) // these keep nobody from what they were at when the connection was lost
  const journal = useVisitJournal()
  const isAtWork =
    !!pack ||
    journal.entries.length > 0 ||
    visitJournal.isUnsaved(journal) ||
    (edits !== earlier && offlineEdits.areUnsaved())
  useEffect(() => (isAtWork ? wait() : undefined), [isAtWork, wait])
  const clear = useClearOffline({ withJournal: true })
  const isBack = state === 'RETURNED'
  return (
    <div className="flex flex-col gap-lg">
      {isBack && (
        <Notice
          tone="success"
          action={
            <Button variant="link" onClick={() => void clear()}>
              {t('Open the CRM')}
            </Button>
          }
        >
          {t('The connection is back. Sync what you have changed, or save it in the file.')}
        </Notice>
      )}
      <CrmOfflineRecords online={isBack} />
      <VisitJournal />
    </div>
  )
}
