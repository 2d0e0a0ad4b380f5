import { startTransition, useState } from 'react'
import { useText } from '#client/clips/copy.ts'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'

/** Says what somebody is looking for. The thousands of clips that this goes through keep nobody from typing on. */
export function ClipSearch({ onSearch }: { onSearch: (text: string) => void }) {
  const t = useText()
  const [typed, setTyped] = useState('')
  return (
    <RiridaSearchInput
      aria-label={t('Search clips and what is said in them')}
      placeholder={t('Search clips and what is said in them')}
      value={typed}
      onChange={({ target }) => {
        setTyped(target.value)
        startTransition(() => onSearch(target.value))
      }}
    />
  )
}
