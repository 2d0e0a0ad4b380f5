import { useLanguage } from '#client/core/text/useLanguage.ts'
import { ColorPicker } from '#client/tasks/workflows/ColorPicker.tsx'
import { useText } from '#client/tasks/workflows/copy.ts'
import { RiridaFlag } from '#client/ui/icons/RiridaFlag.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { TaskPriorityFlag } from '#client/ui/status/TaskPriorityFlag.tsx'
import {
  DEFAULT_TASK_PRIORITY_FLAGS,
  describeTaskPriority,
  isBuiltInPriority,
  type TaskPriority,
} from '#common/tasks/priorities.ts'

interface PriorityCardProps {
  priority: TaskPriority
  onChange: (priority: TaskPriority) => void
  onEdit: () => void
  onDelete: () => void
}

/** A priority among all that a place has. */
export function PriorityCard({ priority, onChange, onEdit, onDelete }: PriorityCardProps) {
  const t = useText()
  const { language } = useLanguage()
  const { value, color } = priority
  const { label } = describeTaskPriority(value, language, [priority])
  return (
    <div className="flex items-center gap-xs">
      <PriorityColor
        color={color}
        label={t('Change {0} color', label)}
        onChange={color => onChange({ ...priority, color })}
      />
      <bdi className="grow truncate">{label}</bdi>
      <DropdownMenu>
        <DropdownMenuTrigger>
          <RiridaIconButton label={t('More options for {0}', label)}>
            <RiridaMore size={16} />
          </RiridaIconButton>
        </DropdownMenuTrigger>
        <DropdownMenuContent>
          <DropdownMenuItem onSelect={onEdit}>{t('Edit')}</DropdownMenuItem>
          <DropdownMenuItem disabled={isBuiltInPriority(value)} onSelect={onDelete}>
            {t('Delete')}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
    </div>
  )
}

interface PriorityFormProps {
  draft: TaskPriority
  onChange: (draft: TaskPriority) => void
  onSave: () => void
  onCancel: () => void
}

/** Name and colour of a priority, and how important one is that people have added. */
export function PriorityForm({ draft, onChange, onSave, onCancel }: PriorityFormProps) {
  const t = useText()
  const { value, name, color, level } = draft
  return (
    <div className="workflow-form">
      <div className="flex items-center gap-xs">
        <PriorityColor color={color} label={t('Priority color')} onChange={color => onChange({ ...draft, color })} />
        <Input
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person has just asked for this field
          autoFocus
          aria-label={t('Priority name')}
          maxLength={80}
          value={name}
          onChange={event => onChange({ ...draft, name: event.target.value })}
          onKeyDown={event => {
            if (event.key === 'Enter' && !event.nativeEvent.isComposing && name.trim()) onSave()
            if (event.key !== 'Escape') return
            event.stopPropagation()
            onCancel()
          }}
        />
      </div>
      {!isBuiltInPriority(value) && (
        <Select value={level} onValueChange={level => onChange({ ...draft, level: level as typeof draft.level })}>
          <SelectTrigger aria-label={t('Priority level')}>
            <SelectValue />
          </SelectTrigger>
          <SelectContent className="workflow-replacements">
            {DEFAULT_TASK_PRIORITY_FLAGS.map(({ value }) => (
              <SelectItem key={value} value={value}>
                <TaskPriorityFlag value={value} />
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      )}
      <div className="flex justify-end gap-sm">
        <Button type="button" variant="ghost" size="sm" aria-label={t('Cancel priority edit')} onClick={onCancel}>
          {t('Cancel')}
        </Button>
        <Button
          type="button"
          variant="secondary"
          size="sm"
          aria-label={t('Save priority edit')}
          disabled={!name.trim()}
          onClick={onSave}
        >
          {t('Save')}
        </Button>
      </div>
    </div>
  )
}

interface PriorityColorProps {
  color: string
  label: string
  onChange: (color: string) => void
}

function PriorityColor(props: PriorityColorProps) {
  const t = useText()
  return (
    <ColorPicker colorLabel={t('Choose priority color')} customColorLabel={t('Custom priority color')} {...props}>
      <RiridaFlag size={16} color={props.color} />
    </ColorPicker>
  )
}
