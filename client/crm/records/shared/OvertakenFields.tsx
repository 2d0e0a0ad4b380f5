/*
 * Lists the fields that both the person and somebody else have changed, each with its saved value
 * and a button to take it over. It keeps no state: the caller works out what was overtaken and
 * applies what onChange reports.
 */
import type { ReactNode } from 'react'
import { useText } from '#client/crm/records/shared/copy.ts'
import { FieldText } from '#client/crm/records/shared/fields/FieldText.tsx'
import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { FieldKind } from '#common/crm/records/fields.ts'

interface OvertakenFieldsProps<Fields extends object> {
  kind: FieldKind
  /** What both have changed. */
  overtaken: readonly (keyof Fields)[]
  /** What the record holds now. */
  saved: Partial<Fields>
  /**
   * Gets only the field whose button was pressed, so the caller has to merge it into the rest.
   */
  onChange: (changes: Partial<Fields>) => void
  /** What people read above the fields, if saving does not simply replace them. */
  children?: ReactNode
}

/** Tells somebody who edits a record or a customer what others have made of the same fields meanwhile. */
export function OvertakenFields<Fields extends object>(props: OvertakenFieldsProps<Fields>) {
  const { kind, overtaken, saved, onChange, children } = props
  const t = useText()
  const { titleOf } = useFieldWords()
  // Starting from the defined fields keeps their order and drops overtaken names that have no
  // definition. If none remain, no notice is shown.
  const fields = useFields(kind).filter(({ name }) => overtaken.some(each => each === name))
  if (!fields.length) return null
  return (
    <Notice>
      {children ??
        t('Somebody has changed this while you were writing. Your words are kept; saving puts them in place of these:')}
      <ul>
        {fields.map(field => {
          // May be a single value or a list; wrapping and flattening treats both alike. So null,
          // '' and [] read as 'empty', while ['', 'a'] goes to FieldText. The button hands over
          // the value as it is, even an empty one.
          const value = saved[field.name as keyof Fields]
          return (
            <li key={field.name} className="flex items-center gap-sm">
              <span className="line-clamp-3 grow">
                {titleOf(field)}:{' '}
                {[value].flat().some(Boolean) ? <FieldText field={field} value={value} /> : t('empty')}
              </span>
              <Button
                type="button"
                size="sm"
                variant="ghost"
                onClick={() => onChange({ [field.name]: value } as Partial<Fields>)}
              >
                {t('Use this')}
              </Button>
            </li>
          )
        })}
      </ul>
    </Notice>
  )
}
