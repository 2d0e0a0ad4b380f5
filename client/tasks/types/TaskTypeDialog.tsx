import { useState } from 'react'
import { localizeUiCopy } from '#client/core/text/uiCopy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/types/copy.ts'
import { addTaskType, updateTaskType } from '#client/tasks/types/data.ts'
import { TASK_TYPE_CATALOGUE } from '#client/tasks/types/suggestedTypes.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { NamedIcon } from '#client/ui/icons/NamedIcon.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { IconSelect } from '#client/ui/pickers/IconSelect.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { TaskTypeForm } from '#common/tasks/types/functions.ts'
import { sameTaskType, taskTypeLabel } from '#common/tasks/types/taskTypes.ts'

interface TaskTypeDialogProps {
  /** Null for a new one. */
  type: RecordOf<'TaskType'> | null
  types: readonly RecordOf<'TaskType'>[]
  onClose: () => void
}

/** Asks what a type is called. For a new one there are suggestions too. */
export function TaskTypeDialog({ type, types, onClose }: TaskTypeDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  // As the person reads it. What nobody has changed goes on to be shown in everybody's own language.
  const [shown] = useState({
    name: type ? taskTypeLabel(type.value, language, types) : '',
    icon: type?.icon ?? 'CheckSquare',
    description: localizeUiCopy(type?.description ?? ''),
  })
  const [form, setForm] = useState(shown)
  const typed = form.name.trim()
  const name = type && typed === shown.name ? type.name : typed
  const description = type && form.description === shown.description ? type.description : form.description
  // Also as the person reads it: two that look the same are of no use.
  const isThere = (name: string) =>
    types.some(
      other =>
        other.id !== type?.id &&
        [other.name, taskTypeLabel(other.value, language, types)].some(known => sameTaskType(known, name)),
    )
  const isTaken = !!name && name !== type?.name && isThere(name)

  function save() {
    const input: TaskTypeForm = { ...form, name, description }
    return type ? updateTaskType({ ...input, type_id: type.id, base: type.record_revision }) : addTaskType(input)
  }

  return (
    <FormDialog
      title={type ? t('Edit task type') : t('Add task type')}
      saveLabel={type ? t('Save') : t('Add')}
      canSave={!!name && !isTaken}
      save={save}
      onClose={onClose}
      className="md:w-[560px]"
      below={!type && <Suggestions isThere={isThere} />}
    >
      <div className="sm:grid-cols-2 grid gap-lg">
        <FormField
          label={t('Name')}
          className="min-w-[200px] flex-1"
          error={isTaken ? t('There is a task type named “{0}” already.', typed) : undefined}
        >
          <Input
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- a new type begins with its name
            autoFocus={!type}
            dir="auto"
            maxLength={100}
            value={form.name}
            onChange={event => setForm({ ...form, name: event.target.value })}
          />
        </FormField>
        <div>
          <span className="rd-label">{t('Icon')}</span>
          <IconSelect ariaLabel={t('Icon')} value={form.icon} onChange={icon => setForm({ ...form, icon })} />
        </div>
      </div>
      <FormField label={t('Description')}>
        <Input
          dir="auto"
          maxLength={500}
          value={form.description}
          onChange={event => setForm({ ...form, description: event.target.value })}
        />
      </FormField>
    </FormDialog>
  )
}

/** Types that many teams have, each with one click. */
function Suggestions({ isThere }: { isThere: (name: string) => boolean }) {
  const t = useText()
  const { language } = useLanguage()
  const [saving, setSaving] = useState('')
  async function save(name: string, add: () => Promise<unknown>) {
    if (saving) return
    setSaving(name)
    await attempt(add, { failed: t('Task type not saved') })
    setSaving('')
  }
  return (
    <section aria-label={t('Suggestions')} className="mt-lg">
      <h3 className="type-h3">{t('Suggestions')}</h3>
      <ul className="mt-sm">
        {TASK_TYPE_CATALOGUE.map(({ name, icon, categories, description }) => {
          const label = taskTypeLabel(name, language, [])
          const add = () => addTaskType({ name, icon, category: categories.join(', '), description })
          return (
            <li key={name} className="flex items-center gap-md py-sm">
              <NamedIcon name={icon} size={20} className="flex-none text-muted" />
              <div className="min-w-0 flex-1">
                <strong className="font-medium">{label}</strong>
                <p className="type-caption text-muted">{t(description as 'Name')}</p>
                <p className="type-caption text-muted">
                  {categories.map(category => t(category as 'Name')).join(t(', '))}
                </p>
              </div>
              {/* It stays when it has done its work: the keyboard goes on from here. */}
              <Button
                variant={isThere(name) ? 'ghost' : 'outline'}
                size="sm"
                aria-label={isThere(name) ? `${label}: ${t('Added')}` : t('Add {0}', label)}
                aria-disabled={isThere(name)}
                busy={saving === name}
                onClick={() => void (isThere(name) || save(name, add))}
              >
                {isThere(name) ? t('Added') : t('Add')}
              </Button>
            </li>
          )
        })}
      </ul>
    </section>
  )
}
