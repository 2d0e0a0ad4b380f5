import { Choice, type ChoiceProps } from '#client/ui/kit/Choice.tsx'

interface CheckboxProps extends Omit<ChoiceProps, 'checked'> {
  /** "indeterminate": some of what it stands for is chosen. A click then chooses all. */
  checked?: boolean | 'indeterminate'
}

export function Checkbox({ checked, ...props }: CheckboxProps) {
  const isMixed = checked === 'indeterminate'
  return (
    <Choice
      type="checkbox"
      ref={box => {
        if (box) box.indeterminate = isMixed
      }}
      checked={isMixed ? false : checked}
      {...props}
    />
  )
}
