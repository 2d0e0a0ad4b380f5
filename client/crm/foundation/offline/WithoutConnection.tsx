import { useEffect, useState, useSyncExternalStore } from 'react'
import { useNavigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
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
  const navigate = useNavigate()
  const { state, wait } = useCrmGate()
  const { pack } = useOfflineCopy()
  const edits = useSyncExternalStore(offlineEdits.subscribe, offlineEdits.getSnapshot)
  const [earlier] = useState(edits) // these keep nobody from what they were at when the connection was lost
  const journal = useVisitJournal()
  const [isDone, setIsDone] = useState(false)
  const hasNotes = journal.entries.length > 0 || visitJournal.isUnsaved(journal)
  const hasRecords = !!pack || (edits !== earlier && offlineEdits.areUnsaved())
  const isAtWork = !isDone && (hasNotes || hasRecords)
  useEffect(() => (isAtWork ? wait() : undefined), [isAtWork, wait])
  const clear = useClearOffline()
  async function goOn() {
    if (!(await clear())) return
    // The notes stay open: there they become tasks.
    if (hasNotes) void navigate(createPageUrl('CRM', { section: 'market', marketTab: 'visits' }))
    setIsDone(true)
  }
  const isBack = state === 'RETURNED'
  return (
    <div className="flex flex-col gap-lg">
      {isBack && (
        <Notice
          tone="success"
          action={
            <Button variant="link" onClick={() => void goOn()}>
              {hasNotes ? t('Open “Field visits”') : t('Open the CRM')}
            </Button>
          }
        >
          {hasRecords
            ? t('The connection is back. Sync what you have changed, or save it in the file.')
            : t('The connection is back. Your notes can become tasks under “Field visits”.')}
        </Notice>
      )}
      <CrmOfflineRecords online={isBack} />
      <VisitJournal />
    </div>
  )
}
