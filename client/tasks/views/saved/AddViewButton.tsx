import type { ComponentProps } from 'react'
import { openNewView } from '#client/tasks/views/previews/openNewView.ts'
import { useText } from '#client/tasks/views/saved/copy.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** Offers a new view of each type. */
export function AddViewButton({ variant }: Pick<ComponentProps<typeof Button>, 'variant'>) {
  const t = useText()
  const preload = () => void openNewView.preload().catch(() => {}) // says so when it opens
  return (
    <Button variant={variant} onPointerEnter={preload} onFocus={preload} onClick={() => openNewView()}>
      <RiridaPlus size={16} />
      {t('New view')}
    </Button>
  )
}
