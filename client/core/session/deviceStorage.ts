/** Texts under keys. What a full or forbidden storage does not take, the page keeps itself for as long as it is open. */
export function keepIn(open: () => Storage) {
  const unstored = new Map<string, string>()
  let isWarned = false

  function attempt<Result>(work: (storage: Storage) => Result) {
    try {
      return work(open()) // the browser may refuse already the look at it
    } catch (error) {
      if (!isWarned)
        console.warn('Storage is full or forbidden: some things are kept only until the page closes', error)
      isWarned = true
    }
  }

  return {
    keys: () => {
      const stored = attempt(storage => Array.from({ length: storage.length }, (_, index) => storage.key(index) ?? ''))
      return [...new Set([...(stored ?? []), ...unstored.keys()])]
    },
    /** Whether only the page has it, and will lose it when it closes. */
    isUnstored: (key: string) => unstored.has(key),
    get: (key: string) => unstored.get(key) ?? attempt(storage => storage.getItem(key)) ?? null,
    set(key: string, value: string) {
      const isStored = attempt(storage => {
        storage.setItem(key, value)
        return true
      })
      if (isStored) return void unstored.delete(key)
      attempt(storage => storage.removeItem(key)) // else the next start would find the value from before
      unstored.set(key, value)
    },
    remove(key: string) {
      unstored.delete(key)
      attempt(storage => storage.removeItem(key))
    },
  }
}

export type TextStorage = ReturnType<typeof keepIn>

/** What this browser keeps for the next start, and shares between its tabs. */
export const deviceStorage = keepIn(() => window.localStorage)
/** What this tab keeps until it is closed. */
export const tabStorage = keepIn(() => window.sessionStorage)
