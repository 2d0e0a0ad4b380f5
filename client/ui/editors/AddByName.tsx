import { type SubmitEvent, useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/ui/editors/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface AddByNameProps {
  /** What it adds, as "New list". */
  label: string
  add: (name: string) => Promise<unknown>
}

/** Adds what is typed and makes room for the next. What the server refuses comes back into the field. */
export function AddByName({ label, add }: AddByNameProps) {
  const t = useText()
  const { language } = useLanguage()
  const [name, setName] = useState('')
  const [problem, setProblem] = useState<unknown>()

  async function submit(event: SubmitEvent) {
    event.preventDefault()
    const wanted = name.trim()
    if (!wanted) return
    setName('')
    setProblem(undefined)
    try {
      await add(wanted)
    } catch (error) {
      setProblem(error)
      setName(typed => typed || wanted)
    }
  }

  return (
    <form onSubmit={event => void submit(event)} className="grid gap-sm">
      <div className="flex gap-sm">
        <Input aria-label={label} placeholder={label} value={name} onChange={event => setName(event.target.value)} />
        <Button variant="secondary">{t('Add')}</Button>
      </div>
      {!!problem && <Notice tone="danger">{localizeUiError(problem, language)}</Notice>}
    </form>
  )
}
