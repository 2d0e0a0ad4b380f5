import { Choice, type ChoiceProps } from '#client/ui/kit/Choice.tsx'

/** For what takes effect at once; a choice that waits for "Save" is a check box. */
export function Switch(props: ChoiceProps) {
  return <Choice type="switch" {...props} />
}
