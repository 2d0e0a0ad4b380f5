import { type MouseEvent, useState } from 'react'
import { showOpening } from '#client/core/navigation/lazyPage.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { toast } from '#client/ui/feedback/toast.ts'

/** Whether somebody turns to something else before `work` is done. */
async function isLeftDuring(work: Promise<unknown>, button: Element) {
  const watching = new AbortController()
  const options = { signal: watching.signal, capture: true }
  let isLeft = false
  const leave = () => (isLeft = true)
  window.addEventListener('pointerdown', ({ target }) => button.contains(target as Node) || leave(), options)
  window.addEventListener('keydown', ({ key }) => ['Escape', 'Tab'].includes(key) && leave(), options)
  await work.finally(() => watching.abort())
  return isLeft
}

/**
 * For a button that opens a menu, whose code comes when somebody reaches for the button. Before that (`isLoaded` is false)
 * the button stands alone with `reach`; afterwards it is the trigger of a menu that goes by `open` and `onOpenChange`.
 */
export function useLateLayer(load: () => Promise<unknown>) {
  const [isLoaded, setIsLoaded] = useState(false)
  const [open, setOpen] = useState(false)

  async function openSoon(event: MouseEvent) {
    event.preventDefault()
    let isLeft = false
    if (!isLoaded) {
      try {
        const loading = load()
        showOpening(loading)
        isLeft = await isLeftDuring(loading, event.currentTarget)
      } catch (error) {
        return void toast({ variant: 'destructive', title: localizeUiError(error) })
      }
      setIsLoaded(true)
    }
    setOpen(!isLeft)
  }
  const prepare = () => void load().catch(() => {}) // it says what is wrong when it is to open
  const reach = { 'aria-haspopup': 'menu', onPointerEnter: prepare, onFocus: prepare, onClick: openSoon } as const
  return { isLoaded, openSoon, reach, layer: { open, onOpenChange: setOpen } }
}
