/*
 * Lets a member of the team search for one task and keeps its id and title as the answer. Public
 * forms show a hint in its place. Choosing closes the popover, and clearing stores an empty
 * string.
 */
import { useState } from 'react'
import { useText } from '#client/forms/shared/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { FieldTrigger } from '#client/ui/kit/FieldTrigger.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { TaskSearch } from '#client/ui/pickers/TaskSearch.tsx'
import { isRecord } from '#common/core/isRecord.ts'

/** One task that the person may see. */
export default function TaskControl({ field, value, onChange, workspaceId, isPublic }: FormControlProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  // This return comes after the hooks, so their order stays the same whichever way it goes.
  if (isPublic)
    return (
      <p dir="auto" className="rd-hint">
        {t('Somebody of the team fills this in.')}
      </p>
    )
  // A bare id is accepted too: 't1' gives id 't1', shown as its own title. With null or an empty
  // string the id is falsy, so the placeholder appears and the Clear button does not.
  const { id, title = id } = (isRecord(value) ? value : { id: value }) as { id?: string; title?: string }
  return (
    <div className="form-row">
      <Popover open={isOpen} onOpenChange={setIsOpen}>
        <PopoverTrigger>
          <FieldTrigger>
            {id ? <bdi>{title}</bdi> : <span className="text-muted">{t('Select task')}</span>}
          </FieldTrigger>
        </PopoverTrigger>
        <PopoverContent aria-label={field.label}>
          <TaskSearch
            label={field.label}
            workspaceId={workspaceId}
            onChoose={task => {
              // The title is stored beside the id, so the answer can be shown without looking the
              // task up.
              setIsOpen(false)
              onChange({ id: task.id, title: task.title })
            }}
          />
        </PopoverContent>
      </Popover>
      {id && (
        <RiridaIconButton label={t('Clear')} onClick={() => onChange('')}>
          <CloseGlyph />
        </RiridaIconButton>
      )}
    </div>
  )
}
