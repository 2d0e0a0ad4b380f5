import { useEffect, useEffectEvent, useState } from 'react'
import { useText } from '#client/planning/copy.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'

interface SearchOfReportProps {
  search: string
  onSearch: (search: string) => void
}

/** Asks the server only when nothing more is typed for a moment. */
export function SearchOfReport({ search, onSearch }: SearchOfReportProps) {
  const t = useText()
  const [typed, setTyped] = useState(search)
  const settled = useSettled(typed, 300)
  const tell = useEffectEvent((text: string) => {
    if (text !== search) onSearch(text)
  })
  useEffect(() => tell(settled), [settled])
  return (
    <RiridaSearchInput
      aria-label={t('Search tasks')}
      placeholder={t('Search tasks')}
      value={typed}
      onChange={event => setTyped(event.target.value)}
    />
  )
}
