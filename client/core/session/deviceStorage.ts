/** What this browser keeps for the next start, and shares between its tabs. */
export const deviceStorage = keepIn('localStorage')
/** What this tab keeps until it is closed. */
export const tabStorage = keepIn('sessionStorage')

/** Texts under keys. Where storage is forbidden or full, the page keeps them itself for as long as it is open. */
function keepIn(name: 'localStorage' | 'sessionStorage') {
  const unstored = new Map<string, string>()

  /** The browser may refuse already the look at its storage. */
  function attempt<Result>(work: (storage: Storage) => Result) {
    try {
      return work(window[name])
    } catch (error) {
      if (!unstored.size)
        console.warn(`The browser's ${name} is full or forbidden: some things last only for now`, error)
    }
  }

  return {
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
