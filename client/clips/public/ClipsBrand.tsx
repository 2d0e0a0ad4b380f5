import type { ReactNode } from 'react'
import { useText } from '#client/clips/public/copy.ts'
import { RiridaClips } from '#client/ui/icons/RiridaClips.ts'

export function ClipsBrand({ children }: { children?: ReactNode }) {
  const t = useText()
  return (
    <header className="public-clip-brand">
      <RiridaClips size={28} aria-hidden />
      <b>{t('Ririda Clips')}</b>
      {children}
    </header>
  )
}
