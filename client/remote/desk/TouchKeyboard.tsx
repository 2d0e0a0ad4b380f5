import { type FormEvent, useRef } from 'react'
import { useText } from '#client/remote/copy.ts'
import { keysBetween } from '#client/remote/desk/keysBetween.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'

/** There is always something before the caret: an empty field does not say that somebody deletes. */
const START = ' '

/** Phones show their keyboard only for a field, and tell what was written instead of which keys were pressed. */
export function TouchKeyboard({ onKey }: { onKey: (key: string) => void }) {
  const t = useText()
  const written = useRef(START)
  function follow({ currentTarget: field }: FormEvent<HTMLTextAreaElement>) {
    for (const key of keysBetween(written.current, field.value)) onKey(key)
    if (!field.value || field.value.endsWith('\n')) field.value = START
    written.current = field.value
  }
  return (
    <FormField label={t('Type here')}>
      <Textarea
        rows={1}
        defaultValue={START}
        autoComplete="off"
        autoCapitalize="off"
        spellCheck={false}
        onInput={follow}
        // Only what changes at the end can be passed on.
        onSelect={({ currentTarget: field }) => {
          const end = field.value.length
          if (field.selectionEnd < end) field.setSelectionRange(end, end)
        }}
      />
    </FormField>
  )
}
