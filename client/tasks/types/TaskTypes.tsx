import { useRef, useState } from 'react'
import { localizeUiCopy } from '#client/core/text/uiCopy.ts'
import { useText } from '#client/tasks/types/copy.ts'
import { deleteTaskType } from '#client/tasks/types/data.ts'
import { TaskTypeDialog } from '#client/tasks/types/TaskTypeDialog.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { NamedIcon } from '#client/ui/icons/NamedIcon.tsx'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { SectionState } from '#client/ui/settings/SectionState.tsx'
import { useTaskTypes } from '#client/ui/status/useTaskTypes.tsx'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { DEFAULT_TASK_TYPES } from '#common/tasks/types/taskTypes.ts'

type TaskType = RecordOf<'TaskType'>

/** What tasks can be in the workspace, and how to change that. */
export default function TaskTypes() {
  const t = useText()
  const { confirmRemoval } = useRemovalConfirmation()
  const { types, labelOf, isLoading, error, reload } = useTaskTypes()
  const addButton = useRef<HTMLButtonElement>(null)
  const [edited, setEdited] = useState<TaskType | 'new' | null>(null)

  async function remove(type: TaskType) {
    const isSure = await confirmRemoval(
      labelOf(type.value),
      t('Nobody can choose it any more. Tasks that have it keep it.'),
    )
    if (!isSure) return
    const isGone = await attempt(() => deleteTaskType({ type_id: type.id }), { failed: t('Task type not deleted') })
    if (isGone) addButton.current?.focus() // its own row is no longer there
  }

  return (
    <div className="flex flex-col gap-lg">
      <SectionHeader
        title={t('Task Types')}
        description={t('What a task can be in this workspace: a milestone, a document, a deal.')}
        action={
          <Button ref={addButton} onClick={() => setEdited('new')}>
            <RiridaPlus size={16} />
            {t('Add task type')}
          </Button>
        }
      />
      <SectionState
        label={t('Task Types')}
        isLoading={isLoading && !types.length}
        error={types.length ? null : error}
        onRetry={reload}
      >
        <Table mobileLayout="table">
          <TableHeader>
            <TableRow>
              <TableHead>{t('Name')}</TableHead>
              <TableHead className="max-md:hidden">{t('Created by')}</TableHead>
              <TableHead />
            </TableRow>
          </TableHeader>
          <TableBody>
            {types.map(type => (
              <TaskTypeRow
                key={type.id}
                type={type}
                label={labelOf(type.value)}
                onEdit={() => setEdited(type)}
                onDelete={() => void remove(type)}
              />
            ))}
          </TableBody>
        </Table>
      </SectionState>
      {edited && (
        <TaskTypeDialog type={edited === 'new' ? null : edited} types={types} onClose={() => setEdited(null)} />
      )}
    </div>
  )
}

interface TaskTypeRowProps {
  type: TaskType
  label: string
  onEdit: () => void
  onDelete: () => void
}

function TaskTypeRow({ type, label, onEdit, onDelete }: TaskTypeRowProps) {
  const t = useText()
  const { everybody } = useMemberDirectory()
  const { icon, value, description, is_default, created_by } = type
  const isOfWorkspace = DEFAULT_TASK_TYPES.some(each => each.value === value)
  const author = everybody.find(({ email }) => email === created_by)
  return (
    <TableRow>
      <TableCell>
        <span className="flex items-center gap-sm">
          <NamedIcon name={icon} size={16} className="flex-none text-muted" />
          <button type="button" className="truncate text-start font-medium" onClick={onEdit}>
            <bdi className="block truncate">{label}</bdi>
          </button>
          {is_default && <span className="text-muted">{t('(default)')}</span>}
        </span>
        {description && (
          <p dir="auto" className="type-caption text-muted">
            {localizeUiCopy(description)}
          </p>
        )}
      </TableCell>
      <TableCell className="max-md:hidden">
        {isOfWorkspace ? (
          <span className="text-muted">{t('Workspace')}</span>
        ) : (
          <span className="flex items-center gap-xs">
            <PersonAvatar profile={author ?? { email: created_by }} size={22} />
            <bdi className="truncate">{author?.name ?? created_by}</bdi>
          </span>
        )}
      </TableCell>
      <TableCell>
        <span className="flex justify-end">
          <DropdownMenu>
            <DropdownMenuTrigger>
              <RiridaIconButton label={t('Actions for {0}', label)}>
                <RiridaMore size={16} />
              </RiridaIconButton>
            </DropdownMenuTrigger>
            <DropdownMenuContent align="end">
              <DropdownMenuItem onSelect={onEdit}>
                <RiridaPencil size={16} />
                {t('Edit')}
              </DropdownMenuItem>
              {!is_default && (
                <DropdownMenuItem tone="danger" onSelect={onDelete}>
                  <RiridaTrash size={16} />
                  {t('Delete')}
                </DropdownMenuItem>
              )}
            </DropdownMenuContent>
          </DropdownMenu>
        </span>
      </TableCell>
    </TableRow>
  )
}
