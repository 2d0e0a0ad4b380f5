import { useEffect } from 'react'

export interface SettlingWords {
  /** Why nothing can be changed. */
  unconfirmed: string
  check: string
  cancel: string
  confirmed: string
  cancelled: string
}

let sayOfPage: (() => SettlingWords) | undefined

/** What the page that is open says of unanswered requests, if its people never heard of an "original request". */
export const settlingWords = () => sayOfPage?.()

/** Holds for all that shows while the page is open, its notices too. `say` is the same function each time. */
export const useSettlingWords = (say: () => SettlingWords) =>
  useEffect(() => {
    sayOfPage = say
    return () => {
      sayOfPage = undefined
    }
  }, [say])
