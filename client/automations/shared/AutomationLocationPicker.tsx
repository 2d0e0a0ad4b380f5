import '#client/automations/shared/Words.css'
import '#client/ui/kit/Field.css'
import '#client/ui/kit/Select.css'
import { useState } from 'react'
import { useText } from '#client/automations/shared/copy.ts'
import { DestinationPicker } from '#client/ui/destination/DestinationPicker.tsx'
import type { DestinationChoice } from '#client/ui/destination/destinations.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaSpaces } from '#client/ui/icons/RiridaSpaces.ts'
import { classNames } from '#client/ui/kit/classNames.ts'

export interface PlaceOption {
  id?: string
  value?: string
  label?: string
  name?: string
}

interface AutomationLocationPickerProps {
  kind?: 'list' | 'space' | 'task'
  /** The id of what is chosen. */
  value: string
  /** What it is called, where that is known. */
  selectedLabel?: string
  label?: string
  onSelect: (choice: DestinationChoice) => void
  workspaceId: string
  options?: readonly PlaceOption[]
  /** Only what lies in this space, or only this list. */
  scopeSpaceId?: string
  scopeListId?: string
  disabled?: boolean
  look?: 'field' | 'word'
  /** Somebody has just said that they want to choose one. */
  startsOpen?: boolean
}

const choose = { list: 'Choose a list', space: 'Choose a space', task: 'Choose a task' } as const

/** A list, a space or a task, found in the places of the workspace. */
export function AutomationLocationPicker(props: AutomationLocationPickerProps) {
  const {
    kind = 'list',
    value,
    selectedLabel,
    label,
    onSelect,
    options = [],
    look = 'field',
    disabled,
    startsOpen = false,
  } = props
  const t = useText()
  const [isOpen, setIsOpen] = useState(startsOpen)
  const known = options.find(option => (option.id ?? option.value) === value)
  const shown = selectedLabel || known?.label || known?.name || (value ? t('Previous selection; open to review') : '')
  const Icon = kind === 'space' ? RiridaSpaces : RiridaPlainTasks
  return (
    <>
      <button
        type="button"
        disabled={disabled}
        aria-label={[label, shown].filter(Boolean).join(' · ') || t(choose[kind])}
        aria-haspopup="dialog"
        className={look === 'word' ? classNames('automation-word', !value && 'is-blank') : 'rd-field rd-select-trigger'}
        onClick={() => setIsOpen(true)}
      >
        {look === 'field' && <Icon size={16} className="flex-none" />}
        <bdi className={shown ? 'truncate' : 'truncate text-muted'}>{shown || t(choose[kind])}</bdi>
      </button>
      <DestinationPicker
        open={isOpen}
        onOpenChange={setIsOpen}
        workspaceId={props.workspaceId}
        scopeSpaceId={props.scopeSpaceId}
        scopeListId={props.scopeListId}
        mode={kind === 'space' ? 'container' : kind}
        allowFolderDestination={kind !== 'space'}
        title={label ?? t(choose[kind])}
        description={
          kind === 'task'
            ? t('Browse the space and list, then choose the task.')
            : t('Choose the location in your workspace hierarchy.')
        }
        confirmLabel={t('Select')}
        locationLabel={t('Selected space')}
        onConfirm={onSelect}
      />
    </>
  )
}
