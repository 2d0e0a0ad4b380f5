import { type SubmitEvent, useState } from 'react'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { useText } from '#client/website/copy.ts'

interface NewPageFormProps {
  label: string
  addLabel: string
  isFree: (slug: string) => boolean
  add: (slug: string) => void
}

/** Asks for the address under which another page is to stand. */
export function NewPageForm({ label, addLabel, isFree, add }: NewPageFormProps) {
  const t = useText()
  const [slug, setSlug] = useState('')
  const [isRefused, setIsRefused] = useState(false)

  function submit(event: SubmitEvent) {
    event.preventDefault()
    setIsRefused(!isFree(slug))
    if (!isFree(slug)) return
    add(slug)
    setSlug('')
  }

  return (
    <form noValidate className="mt-lg" onSubmit={submit}>
      <FormField
        label={label}
        hint={t('Lowercase letters, digits and hyphens')}
        error={isRefused ? t('Use a unique lowercase page address.') : undefined}
      >
        <div className="flex gap-sm">
          <Input
            dir="ltr"
            name="slug"
            autoComplete="off"
            spellCheck={false}
            value={slug}
            onChange={({ target }) => setSlug(target.value)}
          />
          <Button variant="outline">{addLabel}</Button>
        </div>
      </FormField>
    </form>
  )
}
