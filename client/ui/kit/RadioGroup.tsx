import { type ComponentProps, createContext, use, useId, useMemo } from 'react'
import { Choice, type ChoiceProps } from '#client/ui/kit/Choice.tsx'

interface Group {
  name: string
  value: string | undefined
  onValueChange: (value: string) => void
}

const GroupContext = createContext<Group | null>(null)

interface RadioGroupProps extends ComponentProps<'div'> {
  value: string | undefined
  onValueChange: (value: string) => void
  'aria-label'?: string
}

export function RadioGroup({ value, onValueChange, ...props }: RadioGroupProps) {
  const name = useId()
  const group = useMemo(() => ({ name, value, onValueChange }), [name, value, onValueChange])
  return (
    <GroupContext value={group}>
      <div role="radiogroup" {...props} />
    </GroupContext>
  )
}

export function Radio({ value, ...props }: ChoiceProps & { value: string }) {
  const group = use(GroupContext)
  if (!group) throw new Error('A Radio stands in a RadioGroup')
  return (
    <Choice
      type="radio"
      name={group.name}
      value={value}
      checked={value === group.value}
      onCheckedChange={() => group.onValueChange(value)}
      {...props}
    />
  )
}
