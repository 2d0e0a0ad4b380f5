import { useText } from '#client/account/profile/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import {
  normalizeEditReminderSetting,
  type ReminderField,
  TASK_EDIT_REMINDER_FIELDS,
  type TaskEditReminder,
} from '#common/tasks/taskEditReminder.ts'

interface TaskCloseReminderSettingProps {
  value: unknown
  onChange: (value: TaskEditReminder) => void
}

/** Which fields of a task the person wants to be asked about when they close it. */
export function TaskCloseReminderSetting({ value, onChange }: TaskCloseReminderSettingProps) {
  const t = useText()
  const setting = normalizeEditReminderSetting(value)
  const addable = TASK_EDIT_REMINDER_FIELDS.filter(field => !setting.fields.includes(field))
  const labels: Record<ReminderField, string> = { status: t('Status'), assignees: t('Assignees') }
  const watch = (fields: ReminderField[]) => onChange(normalizeEditReminderSetting({ ...setting, fields }))

  return (
    <>
      <Checkbox checked={setting.enabled} onCheckedChange={enabled => onChange({ ...setting, enabled })}>
        {t('Remind me before closing a task')}
      </Checkbox>
      <div className="ms-xl">
        <p className="type-caption text-muted">
          {t('After saving edits, remind me to review selected fields that are still unchanged.')}
        </p>
        <div className="mt-md flex flex-wrap items-center gap-sm">
          {setting.fields.map(field => (
            <span key={field} className="flex h-control-sm items-center rounded-md bg-press ps-sm type-control">
              {labels[field]}
              <RiridaIconButton
                label={t('Remove {0}', labels[field])}
                disabled={!setting.enabled}
                onClick={() => watch(setting.fields.filter(other => other !== field))}
              >
                <CloseGlyph width={12} height={12} />
              </RiridaIconButton>
            </span>
          ))}
          {addable.length > 0 && (
            <DropdownMenu>
              <DropdownMenuTrigger>
                <Button type="button" variant="ghost" size="sm" disabled={!setting.enabled}>
                  {t('Add a field')}
                </Button>
              </DropdownMenuTrigger>
              <DropdownMenuContent align="start">
                {addable.map(field => (
                  <DropdownMenuItem key={field} onSelect={() => watch([...setting.fields, field])}>
                    {labels[field]}
                  </DropdownMenuItem>
                ))}
              </DropdownMenuContent>
            </DropdownMenu>
          )}
        </div>
      </div>
    </>
  )
}
