import '#client/ui/kit/Field.css'
import { useRef } from 'react'
import { useText } from '#client/crm/properties/copy.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'

interface OptionsFieldProps {
  label: string
  options: readonly string[]
  value: readonly string[] | '' | null | undefined
  onChange: (value: string[]) => void
}

/** Several of the texts that a property lists. What is no longer offered stays until somebody takes it away. */
export function OptionsField({ label, options, value, onChange }: OptionsFieldProps) {
  const t = useText()
  const group = useRef<HTMLFieldSetElement>(null)
  const chosen = value || []
  const former = chosen.filter(each => !options.includes(each))
  function remove(option: string) {
    onChange(chosen.filter(each => each !== option))
    // With a former option its box goes too, and the keyboard would begin again at the top of the page.
    if (former.includes(option))
      requestAnimationFrame(() => {
        const next =
          group.current?.querySelector<HTMLElement>('input:enabled') ??
          group.current
            ?.closest('form')
            ?.querySelector<HTMLElement>('[type=submit]:enabled, button:not([type]):enabled')
        ;(next ?? group.current)?.focus()
      })
  }
  return (
    <fieldset ref={group} tabIndex={-1}>
      <legend className="rd-label">{label}</legend>
      <div className="flex flex-wrap gap-x-lg gap-y-xs">
        {[...options, ...former].map(option => (
          <Checkbox
            key={option}
            checked={chosen.includes(option)}
            onCheckedChange={isChosen => (isChosen ? onChange([...chosen, option]) : remove(option))}
          >
            <bdi>{options.includes(option) ? option : t('{0} (former option; uncheck to remove)', option)}</bdi>
          </Checkbox>
        ))}
      </div>
    </fieldset>
  )
}
