import { type MouseEvent, useState } from 'react'
import { showOpening } from '#client/core/navigation/lazyPage.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { toast } from '#client/ui/feedback/toast.ts'

/**
 * For a button that opens a menu, whose code comes when somebody reaches for the button. Before that (`isLoaded` is false)
 * the button stands alone with `reach`; afterwards it is the trigger of a menu that goes by `open` and `onOpenChange`.
 */
export function useLateLayer(load: () => Promise<unknown>) {
  const [isLoaded, setIsLoaded] = useState(false)
  const [open, setOpen] = useState(false)

  async function openSoon(event: MouseEvent) {
    event.preventDefault()
    if (!isLoaded) {
      try {
        const loading = load()
        showOpening(loading)
        await loading
      } catch (error) {
        return void toast({ variant: 'destructive', title: localizeUiError(error) })
      }
      setIsLoaded(true)
    }
    setOpen(true)
  }
  const prepare = () => void load().catch(() => {}) // it says what is wrong when it is to open
  const reach = { 'aria-haspopup': 'menu', onPointerEnter: prepare, onFocus: prepare, onClick: openSoon } as const
  return { isLoaded, openSoon, reach, layer: { open, onOpenChange: setOpen } }
}
