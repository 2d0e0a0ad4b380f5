import { type ComponentProps, useState } from 'react'
import { useNavigate } from 'react-router'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

interface InlineLookupFormProps extends Pick<ComponentProps<'input'>, 'dir' | 'inputMode' | 'maxLength'> {
  /** What people type. */
  label: string
  action: string
  /** What stays of it. */
  clean?: (typed: string) => string
  /** Where it leads, or nothing as long as it is not enough. */
  addressOf: (typed: string) => string | undefined
}

/** One line to type in, which leads to what it names. */
export function InlineLookupForm({
  label,
  action,
  clean = typed => typed,
  addressOf,
  ...field
}: InlineLookupFormProps) {
  const navigate = useNavigate()
  const [typed, setTyped] = useState('')
  const address = addressOf(typed)
  return (
    <form
      className="flex gap-sm"
      onSubmit={event => {
        event.preventDefault()
        if (address) void navigate(address)
      }}
    >
      <Input
        aria-label={label}
        placeholder={label}
        autoComplete="off"
        className="min-w-0 flex-1"
        value={typed}
        onChange={event => setTyped(clean(event.target.value))}
        {...field}
      />
      <Button variant="secondary" disabled={!address}>
        {action}
      </Button>
    </form>
  )
}
