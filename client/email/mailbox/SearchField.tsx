import { useEffect, useState } from 'react'
import { useText } from '#client/email/mailbox/copy.ts'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'

/** Enough for those who type fast. */
const PAUSE_MS = 60

interface SearchFieldProps {
  value: string
  onChange: (text: string | undefined) => void
}

/** Looks for what somebody types, as soon as they pause. */
export function SearchField({ value, onChange }: SearchFieldProps) {
  const t = useText()
  const [typed, setTyped] = useState(value)
  useEffect(() => {
    if (typed === value) return
    const timer = setTimeout(() => onChange(typed), PAUSE_MS)
    return () => clearTimeout(timer)
  }, [typed, value, onChange])
  return (
    <form
      className="flex grow"
      onSubmit={event => {
        event.preventDefault()
        onChange(typed)
      }}
    >
      <RiridaSearchInput
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has just asked for it
        autoFocus
        className="grow"
        aria-label={t('Search all retrieved email')}
        placeholder={t('Search sender, subject or message')}
        maxLength={1024}
        value={typed}
        onChange={event => setTyped(event.target.value)}
        onKeyDown={event => event.key === 'Escape' && onChange(undefined)}
      />
    </form>
  )
}
