import { useText } from '#client/interactions/work/copy.ts'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { type InteractionContainer, siblingsIn } from '#common/interactions/work/containers.ts'

const ROOT = 'ROOT'

interface ParentSelectProps {
  containers: readonly InteractionContainer[]
  value: string | null
  disabled?: boolean
  onChange: (parent: string | null) => void
}

/** What a list lies in: a folder, or the space itself. */
export function ParentSelect({ containers, value, disabled, onChange }: ParentSelectProps) {
  const t = useText()
  const folders = siblingsIn(containers, null).filter(({ type }) => type === 'FOLDER')
  if (!folders.length) return null
  return (
    <Select
      value={value ?? ROOT}
      disabled={disabled}
      onValueChange={chosen => onChange(chosen === ROOT ? null : chosen)}
    >
      <SelectTrigger aria-label={t('Parent folder')} className="w-auto max-w-full">
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        <SelectItem value={ROOT}>{t('Space root')}</SelectItem>
        {folders.map(({ id, name }) => (
          <SelectItem key={id} value={id}>
            <bdi>{name}</bdi>
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}
