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
  /** Until the report asks for it. From then on the field follows the report, also when somebody goes back. */
  const [typed, setTyped] = useState<string>()
  if (typed === search) setTyped(undefined)
  const shown = typed ?? search
  const settled = useSettled(shown, 300)
  const tell = useEffectEvent((text: string) => {
    if (text !== search) onSearch(text)
  })
  useEffect(() => tell(settled), [settled])
  return (
    <RiridaSearchInput
      aria-label={t('Search tasks')}
      placeholder={t('Search tasks')}
      value={shown}
      onChange={event => setTyped(event.target.value)}
    />
  )
}
