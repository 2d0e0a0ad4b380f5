import { useState } from 'react'
import { useText } from '#client/people/copy.ts'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface TeamFilterProps {
  teams: readonly RecordOf<'Team'>[]
  /** The id of a team, or "all". */
  value: string
  onChange: (team: string) => void
}

/** Narrows the directory to a team. There can be hundreds, so they are drawn only while somebody chooses. */
export function TeamFilter({ teams, value, onChange }: TeamFilterProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  return (
    <Select value={value} onValueChange={onChange} open={isOpen} onOpenChange={setIsOpen}>
      <SelectTrigger aria-label={t('Team')} className="w-auto max-w-[200px]">
        <SelectValue>{teams.find(({ id }) => id === value)?.name ?? t('All teams')}</SelectValue>
      </SelectTrigger>
      {isOpen && (
        <SelectContent>
          <SelectItem value="all">{t('All teams')}</SelectItem>
          {teams.map(({ id, name }) => (
            <SelectItem key={id} value={id}>
              {name}
            </SelectItem>
          ))}
        </SelectContent>
      )}
    </Select>
  )
}
