import type { ComponentProps } from 'react'
import { openNewView } from '#client/tasks/views/previews/openNewView.ts'
import { useText } from '#client/tasks/views/saved/copy.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** Offers a new view of each type. */
export function AddViewButton(props: Pick<ComponentProps<typeof Button>, 'variant' | 'className'>) {
  const t = useText()
  const preload = () => void openNewView.preload().catch(() => {}) // says so when it opens
  return (
    <Button onPointerEnter={preload} onFocus={preload} onClick={() => openNewView()} {...props}>
      <RiridaPlus size={16} />
      {t('New view')}
    </Button>
  )
}
