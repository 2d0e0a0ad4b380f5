import type { ReactNode } from 'react'
import { useText } from '#client/crm/accounting/apps/copy.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface MappingListProps<Row> {
  title: string
  /** What the `id` of a row is called. */
  idLabel: string
  addLabel: string
  rows: readonly Row[]
  /** How a new row begins. */
  empty: Row
  onChange: (rows: Row[]) => void
  /** What a row means here. */
  children: (row: Row, replace: (change: Partial<Row>) => void) => ReactNode
}

/** What the ids of the accounting program stand for. */
export function MappingList<Row extends { id: string }>(props: MappingListProps<Row>) {
  const { title, idLabel, addLabel, rows, empty, onChange, children } = props
  const t = useText()
  return (
    <fieldset className="grid gap-sm">
      <legend className="font-medium">{title}</legend>
      {rows.map((row, at) => {
        const replace = (change: Partial<Row>) => onChange(rows.with(at, { ...row, ...change }))
        return (
          // oxlint-disable-next-line react/no-array-index-key -- they have no names of their own while somebody types
          <div key={at} className="flex items-end gap-sm">
            <FormField label={idLabel}>
              <Input
                dir="ltr"
                value={row.id}
                maxLength={100}
                onChange={event => replace({ id: event.target.value } as Partial<Row>)}
              />
            </FormField>
            {children(row, replace)}
            <RiridaIconButton type="button" label={t('Remove')} onClick={() => onChange(rows.toSpliced(at, 1))}>
              <CloseGlyph />
            </RiridaIconButton>
          </div>
        )
      })}
      <Button
        type="button"
        size="sm"
        variant="ghost"
        className="justify-self-start"
        onClick={() => onChange([...rows, empty])}
      >
        <RiridaPlus size={16} aria-hidden />
        {addLabel}
      </Button>
    </fieldset>
  )
}
