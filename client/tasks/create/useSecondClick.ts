import { useState } from 'react'

/** For `onPointerDownOutside`: the second half of a double click falls beside the dialog that the first has opened. */
export function useSecondClick() {
  const [opened] = useState(() => performance.now())
  return (event: Event) => {
    if (performance.now() - opened < 500) event.preventDefault()
  }
}
