import { useState } from 'react'

/** Whether all of a page has been there once: until then nothing is shown that what comes later would push away. */
export function useIsOpened(isThere: boolean) {
  const [isOpened, setIsOpened] = useState(isThere)
  if (isThere && !isOpened) setIsOpened(true)
  return isOpened
}
