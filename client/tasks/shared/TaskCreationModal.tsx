import '#client/tasks/create/TaskCreation.css'
import { type KeyboardEvent, useMemo, useRef, useState } from 'react'
import { MentionInput } from '#client/chat/shared/composer/MentionInput.tsx'
import { DropZone } from '#client/chat/shared/files/DropZone.tsx'
import { FileButton } from '#client/chat/shared/files/FileButton.tsx'
import { FileTiles } from '#client/chat/shared/files/FileTiles.tsx'
import { useUploads } from '#client/chat/shared/files/useUploads.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/create/copy.ts'
import { PickListModal } from '#client/tasks/create/PickListModal.tsx'
import { sendNewTask } from '#client/tasks/create/sendNewTask.ts'
import { TaskChoices } from '#client/tasks/create/TaskChoices.tsx'
import { useNewTask } from '#client/tasks/create/useNewTask.ts'
import type { TaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import { showTaskCreatedToast } from '#client/tasks/shared/showTaskCreatedToast.tsx'
import { localizeBuiltinListName } from '#client/ui/destination/localizeBuiltinListName.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { RiridaAttachment } from '#client/ui/icons/RiridaAttachment.ts'
import { RiridaChevronDown } from '#client/ui/icons/RiridaChevronDown.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'
import { effectiveListStatuses } from '#common/tasks/statusWorkflow.ts'

interface TaskCreationModalProps extends TaskCreation {
  onClose: () => void
}

const isApple = /Mac|iPhone|iPad/.test(navigator.platform)

/**
 * The form for one new task. It closes as soon as the task is sent, and comes back with all that was written if the server
 * refuses it.
 */
export default function TaskCreationModal({ beforeCreate, onCreated, onClose, ...creation }: TaskCreationModalProps) {
  const t = useText()
  const { language } = useLanguage()
  const [workspaceId] = useState(() => creation.workspaceId ?? getActiveWorkspaceId())
  const draft = useNewTask({ ...creation, workspaceId })
  const { task } = draft
  const { spaces, lists } = usePlaces(workspaceId)
  const list = lists.find(({ id }) => id === task.list_id)
  const space = spaces.find(({ id }) => id === list?.space_id)
  const statuses = useMemo(() => effectiveListStatuses(space?.statuses, list?.id), [space?.statuses, list?.id])
  const status = findStatusOption(statuses, task) ?? statuses[0]!
  const uploads = useUploads(draft.key, { purpose: 'task_activity_attachment', workspaceId })

  const title = useRef<HTMLTextAreaElement>(null)
  const [isPicking, setIsPicking] = useState(false)
  const [isBusy, setIsBusy] = useState(false)
  const [isSent, setIsSent] = useState(false)
  const [problem, setProblem] = useState<unknown>()

  async function create() {
    if (isBusy) return
    setProblem(undefined)
    if (!task.title.trim()) {
      title.current?.focus()
      return setProblem(new Error(t('Give the task a title.')))
    }
    setIsBusy(true)
    try {
      if (beforeCreate && !(await beforeCreate())) return
      const made = await uploads.send(files => {
        setIsSent(true)
        draft.release()
        const attachments = [...(task.attachments ?? []), ...files]
        return sendNewTask({ ...task, attachments, status: status.value })
      })
      onClose()
      showTaskCreatedToast({ ...made, list_name: list?.name })
      onCreated?.(made)
    } catch (error) {
      draft.keep()
      setProblem(error)
    } finally {
      setIsSent(false)
      setIsBusy(false)
    }
  }

  function followKeys(event: KeyboardEvent<HTMLElement>) {
    const isHere = event.currentTarget.contains(event.target as Node) // and not in a menu over the form
    if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey) || !isHere) return
    event.preventDefault()
    void create()
  }

  if (!task.list_id && !task.personal_list)
    return <PickListModal workspaceId={workspaceId} onSelect={list_id => draft.change({ list_id })} onClose={onClose} />
  if (isSent) return null
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent
        className="task-creation"
        onKeyDown={followKeys}
        onOpenAutoFocus={event => {
          event.preventDefault()
          title.current?.focus()
        }}
      >
        <DropZone onFiles={uploads.add} className="task-creation-sheet">
          <DialogHeader>
            <DialogTitle>{t('New task')}</DialogTitle>
            {task.personal_list ? (
              <span className="text-text-muted">{t('Personal List')}</span>
            ) : (
              <Chip aria-label={t('List: {0}', list?.name ?? t('Current list'))} onClick={() => setIsPicking(true)}>
                <EntityIcon type="list" entity={list} size={16} />
                <bdi className="truncate">
                  {space && `${space.name} / `}
                  {localizeBuiltinListName(list?.name ?? '', language) || t('Current list')}
                </bdi>
                <RiridaChevronDown size={14} />
              </Chip>
            )}
          </DialogHeader>
          <textarea
            ref={title}
            rows={1}
            dir={task.title ? 'auto' : undefined}
            maxLength={500}
            aria-label={t('Title')}
            placeholder={t('What needs to be done?')}
            value={task.title}
            onChange={event => draft.change({ title: event.target.value.replaceAll('\n', ' ') })}
            className="task-creation-title"
          />
          <MentionInput
            rows={3}
            submitOnEnter={false}
            aria-label={t('Description')}
            placeholder={t('Add a description…')}
            value={task.description ?? ''}
            onChange={description => draft.change({ description })}
            onPaste={uploads.paste}
            className="task-creation-description"
          />
          <FileTiles files={uploads.files} onRemove={({ id }) => uploads.remove(id)} />
          <TaskChoices
            task={task}
            status={status}
            statuses={statuses}
            spaceId={list?.space_id}
            onChange={draft.change}
          />
          {!!problem && <Notice tone="danger">{localizeUiError(problem)}</Notice>}
        </DropZone>
        <DialogFooter>
          <FileButton onFiles={uploads.add}>
            <RiridaAttachment size={16} />
          </FileButton>
          {draft.isWritten && (
            <Button variant="ghost" onClick={draft.clear}>
              {t('Clear')}
            </Button>
          )}
          <Button busy={isBusy} aria-keyshortcuts="Control+Enter Meta+Enter" className="ms-auto" onClick={create}>
            {t('Create task')}
            <kbd aria-hidden>{isApple ? '⌘ ↵' : 'Ctrl ↵'}</kbd>
          </Button>
        </DialogFooter>
        {isPicking && (
          <PickListModal
            workspaceId={workspaceId}
            onSelect={list_id => {
              draft.change({ list_id })
              setIsPicking(false)
            }}
            onClose={() => setIsPicking(false)}
          />
        )}
      </DialogContent>
    </Dialog>
  )
}
