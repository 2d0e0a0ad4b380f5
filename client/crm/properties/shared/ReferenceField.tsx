import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/crm/properties/copy.ts'
import { propertyChoices } from '#client/crm/properties/data.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { FoundSelect } from '#client/ui/command/FoundSelect.tsx'
import { useFinding } from '#client/ui/command/useFinding.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import {
  PROPERTY_REFERENCE_KINDS,
  type PropertyReference,
  type PropertyTypeKey,
  type ReferenceKind,
} from '#common/crm/properties/propertyTypes.ts'

const names = {
  CUSTOMER: 'Customer',
  RECORD: 'Lead, deal or ticket',
  CUSTOM_OBJECT: 'Custom object',
  Task: 'Task',
  USER: 'Person',
  Doc: 'Document',
  Clip: 'Clip',
} as const satisfies Record<ReferenceKind, string>

interface ReferenceFieldProps {
  label: string
  type: PropertyTypeKey
  value: PropertyReference | '' | null | undefined
  /** With what the chosen one is called. */
  onChange: (value: PropertyReference | null, title?: string) => void
  /** What the chosen one is called, if the person may open it. */
  named?: string
}

/** Asks for a colleague, a task, a document, or something else of the CRM: only what the person may open. */
export function ReferenceField({ label, type, value, onChange, named }: ReferenceFieldProps) {
  const t = useText()
  const kinds = PROPERTY_REFERENCE_KINDS[type as keyof typeof PROPERTY_REFERENCE_KINDS] as readonly ReferenceKind[]
  const [kind, setKind] = useState(value ? value.type : kinds[0]!)
  const [chosen, setChosen] = useState<{ id: string; title: string }>()
  const { text, isOpen, close, select } = useFinding()
  const found = useAnswer(
    async () => (isOpen ? propertyChoices({ kind, text: text || undefined, __fresh: true }) : undefined),
    undefined,
    `${isOpen} ${kind} ${text}`,
  )
  const id = value ? value.id : ''
  const title = chosen?.id === id ? chosen.title : named
  function choose(next?: { entity_id: string; title: string }) {
    close()
    setChosen(next && { id: next.entity_id, title: next.title })
    onChange(next ? { type: kind, id: next.entity_id } : null, next?.title)
  }
  return (
    <div className="grid gap-sm">
      {kinds.length > 1 && (
        <ChoiceField
          label={t('Original resource type')}
          value={kind}
          onChange={next => {
            setKind(next)
            onChange(null)
          }}
          options={kinds.map(each => [each, t(names[each])])}
        />
      )}
      <FoundSelect
        {...select}
        from={{ ...found, isLoading: found.isLoading && isOpen }}
        label={label}
        chosen={id ? (title ?? t('Original item unavailable')) : undefined}
        placeholder={t('No relationship')}
        words={{ search: t('Search original records'), none: t('No matching records.') }}
      >
        <CommandGroup>
          {!text && (
            <CommandItem value="none" onSelect={() => choose()}>
              {t('No relationship')}
              {!id && <CheckGlyph className="rd-menu-mark ms-auto" />}
            </CommandItem>
          )}
          {found.answer?.rows.map(row => (
            <CommandItem key={row.entity_id} value={row.entity_id} onSelect={() => choose(row)}>
              <bdi className="truncate">{row.title}</bdi>
              {row.scope && <bdi className="ms-auto truncate text-muted">{row.scope}</bdi>}
              {row.entity_id === id && <CheckGlyph className="rd-menu-mark ms-auto" />}
            </CommandItem>
          ))}
        </CommandGroup>
      </FoundSelect>
    </div>
  )
}
