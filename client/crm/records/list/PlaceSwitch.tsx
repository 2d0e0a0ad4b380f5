import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'

interface PlaceSwitchProps {
  choices: readonly { id: string; name: string }[]
  value: string | undefined
  onChange: (id: string | undefined) => void
  /** Chooses none of them. Without this, one is always open. */
  all?: string
}

/** Above a title: the pipeline or the queue that is open, and the way to the others. */
export function PlaceSwitch({ choices, value, onChange, all }: PlaceSwitchProps) {
  const name = choices.find(({ id }) => id === value)?.name ?? all
  if (choices.length < 2 && !all) return <bdi>{name}</bdi>
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <button type="button" className="record-switch rd-touch">
          <bdi>{name}</bdi>
          <ChevronDownGlyph />
        </button>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuRadioGroup value={value ?? ''} onValueChange={id => onChange(id || undefined)}>
          {all && <DropdownMenuRadioItem value="">{all}</DropdownMenuRadioItem>}
          {choices.map(choice => (
            <DropdownMenuRadioItem key={choice.id} value={choice.id}>
              <bdi>{choice.name}</bdi>
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
