import { useState } from 'react'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/create/copy.ts'
import { PickListModal } from '#client/tasks/create/PickListModal.tsx'
import { localizeBuiltinListName } from '#client/ui/destination/localizeBuiltinListName.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { FieldTrigger } from '#client/ui/kit/FieldTrigger.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface TaskListFieldProps {
  label: string
  hint?: string
  /** The chosen one. */
  list?: RecordOf<'List'>
  onChange: (listId: string) => void
  className?: string
}

/** Where a new task is to lie, in a form that makes one beside something else. */
export const TaskListField = ({ label, hint, className, ...field }: TaskListFieldProps) => (
  <FormField label={label} hint={hint} className={className}>
    <ListControl {...field} />
  </FormField>
)

function ListControl({ list, onChange }: Pick<TaskListFieldProps, 'list' | 'onChange'>) {
  const t = useText()
  const { language } = useLanguage()
  const space = usePlaces(getActiveWorkspaceId()).spaces.find(({ id }) => id === list?.space_id)
  const [isOpen, setIsOpen] = useState(false)
  return (
    <>
      <FieldTrigger aria-haspopup="dialog" className="w-full" onClick={() => setIsOpen(true)}>
        {list ? (
          <>
            <EntityIcon type="list" entity={list} size={16} />
            <bdi className="truncate">{localizeBuiltinListName(list.name, language)}</bdi>
            {space && <bdi className="min-w-0 truncate type-caption text-muted">{space.name}</bdi>}
          </>
        ) : (
          <span className="text-muted">{t('Select a List')}</span>
        )}
        <ChevronDownGlyph className="rd-select-arrow ms-auto" />
      </FieldTrigger>
      {isOpen && (
        <PickListModal
          workspaceId={getActiveWorkspaceId()}
          onSelect={id => {
            setIsOpen(false)
            onChange(id)
          }}
          onClose={() => setIsOpen(false)}
        />
      )}
    </>
  )
}
