import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'

interface PlanningSelectProps {
  label: string
  value: string
  /** One may have the empty value: for all. */
  options: readonly (readonly [value: string, label: string])[]
  onChange: (value: string) => void
  className?: string
}

/** A menu holds no empty values. */
const ALL = '__all'

/** Narrows a report. */
export function PlanningSelect({ value, options, onChange, ...field }: PlanningSelectProps) {
  return (
    <ChoiceField
      {...field}
      value={value || ALL}
      onChange={value => onChange(value === ALL ? '' : value)}
      options={options.map(([value, label]) => [value || ALL, label] as const)}
    />
  )
}
