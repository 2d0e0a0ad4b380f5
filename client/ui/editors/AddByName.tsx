import { type SubmitEvent, useState } from 'react'
import { useText } from '#client/ui/editors/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

interface AddByNameProps {
  /** What it adds, as "New list". */
  label: string
  add: (name: string) => Promise<unknown>
}

/** Adds what is typed and makes room for the next. What the server refuses comes back into the field. */
export function AddByName({ label, add }: AddByNameProps) {
  const t = useText()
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
      <ErrorNotice error={problem} />
    </form>
  )
}
