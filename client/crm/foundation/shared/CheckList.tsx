import '#client/ui/kit/Field.css'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'

interface CheckListProps {
  label: string
  options: readonly { id: string; name: string }[]
  chosen: readonly string[]
  onChange: (ids: string[]) => void
  /** Stands there while there is nothing to choose from. */
  empty?: string
}

/** Some of many, each with a box of its own. */
export const CheckList = ({ label, options, chosen, onChange, empty }: CheckListProps) => (
  <fieldset>
    <legend className="rd-label">{label}</legend>
    {!options.length && <p className="text-muted">{empty}</p>}
    <div className="flex flex-col gap-xs has-[>:nth-child(7)]:max-h-[160px] has-[>:nth-child(7)]:overflow-y-auto">
      {options.map(({ id, name }) => (
        <Checkbox
          key={id}
          checked={chosen.includes(id)}
          onCheckedChange={isChecked => onChange(isChecked ? [...chosen, id] : chosen.filter(each => each !== id))}
        >
          <bdi>{name}</bdi>
        </Checkbox>
      ))}
    </div>
  </fieldset>
)
