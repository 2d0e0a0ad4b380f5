import { useState } from 'react'
import { DestinationDialog } from '#client/chat/shared/DestinationDialog.tsx'
import { useText } from '#client/clips/copy.ts'
import { shareClips } from '#client/clips/shared/data.ts'
import type { ClipSharing } from '#client/clips/shared/openClipSharing.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { focusSearch } from '#client/ui/destination/PickerDialog.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { TaskSearch } from '#client/ui/pickers/TaskSearch.tsx'
import { UnconfirmedRequest } from '#client/ui/requests/UnconfirmedRequest.tsx'

/** Sends clips into a conversation, onto a task, or into what people say about one. */
export default function ShareClipsDialog({ onClose, ...sharing }: ClipSharing & { onClose: () => void }) {
  const { what, id, name, workspaceId, mode } = sharing
  const t = useText()
  const request = useRequest('CLIP_SHARE', id)
  const [note, setNote] = useState('')
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()

  async function send(target_id: string) {
    const clips = what === 'folder' ? { folder_id: id } : { clip_id: id }
    await request.send(shareClips, { ...clips, mode, target_id, note: note.trim() || undefined }, name)
    toast({ title: what === 'folder' ? t('Folder shared') : t('Clip shared'), description: name })
  }
  const above = (
    <div className="mt-md grid gap-sm empty:hidden">
      {mode !== 'task' && (
        <Input
          aria-label={t('Note')}
          placeholder={t('Add a note')}
          maxLength={10_000}
          value={note}
          disabled={!!request.open}
          onChange={({ target }) => setNote(target.value)}
        />
      )}
      {request.open && <UnconfirmedRequest request={request.open} />}
    </div>
  )
  if (mode === 'chat' || mode === 'reply')
    return (
      <DestinationDialog
        title={t('Share to chat')}
        description={name}
        send={({ id: channel }) => send(channel)}
        onClose={onClose}
      >
        {above}
      </DestinationDialog>
    )

  async function choose(task: string) {
    if (isBusy) return
    setIsBusy(true)
    setProblem(undefined)
    try {
      await send(task)
      onClose()
    } catch (error) {
      setProblem(error)
      setIsBusy(false)
    }
  }
  const title = mode === 'task' ? t('Share to task') : t('Share to activity')
  return (
    <Dialog open onOpenChange={isOpen => isOpen || (isBusy && !request.open) || onClose()}>
      <DialogContent aria-busy={isBusy} onOpenAutoFocus={focusSearch}>
        <DialogHeader>
          <DialogTitle>{title}</DialogTitle>
          <DialogDescription className="truncate">{name}</DialogDescription>
        </DialogHeader>
        <ErrorNotice error={problem} />
        {above}
        <TaskSearch label={title} workspaceId={workspaceId} onChoose={({ id: task }) => void choose(task)} />
      </DialogContent>
    </Dialog>
  )
}
