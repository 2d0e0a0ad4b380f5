import { useSyncExternalStore } from 'react'
import { closeUploads, useClosedUploads } from '#client/calls/recording/closedUploads.ts'
import { useText } from '#client/calls/recording/copy.ts'
import { callRecordings } from '#client/calls/recording/recordings.ts'
import { Button } from '#client/ui/kit/Button.tsx'

export default function ClosedUploads({ onOpen }: { onOpen: () => void }) {
  const t = useText()
  const closed = useClosedUploads()
  const all = useSyncExternalStore(callRecordings.pending.subscribe, callRecordings.pending.getSnapshot)
  if (!all.some(({ id }) => closed.includes(id))) return null
  function open() {
    closeUploads([])
    onOpen()
  }
  return (
    <Button variant="ghost" className="w-full justify-start" onClick={open}>
      {t('Meeting recording uploads')}
    </Button>
  )
}
