const done = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error!)
  })

/** Keeps things of one kind under keys on this device, in a database of their own, which all tabs share. */
export function openStore<Value>(name: string, kind = 'all') {
  let opened: Promise<IDBDatabase> | undefined

  async function open() {
    const request = indexedDB.open(name, 1)
    request.onupgradeneeded = () => request.result.createObjectStore(kind)
    const database = await done(request)
    const forget = () => (opened = undefined)
    database.onclose = forget
    database.onversionchange = () => {
      forget()
      database.close() // or whoever signs out could not delete it
    }
    return database
  }
  async function store(mode: IDBTransactionMode) {
    opened ??= open()
    opened.catch(() => (opened = undefined)) // the next one tries again
    return (await opened).transaction(kind, mode).objectStore(kind)
  }
  /** All keys that begin like this. */
  const beginningWith = (start: string) => IDBKeyRange.bound(start, `${start}\uffff`)
  return {
    get: async (key: string) => done<Value | undefined>((await store('readonly')).get(key)),
    list: async (start = '') => done<Value[]>((await store('readonly')).getAll(beginningWith(start))),
    put: async (key: string, value: Value) => done((await store('readwrite')).put(value, key)),
    /** Changes what is there, if anything is. No other change comes between: who reads it first and puts it later loses one. */
    async update(key: string, change: (value: Value) => Value) {
      const values = await store('readwrite')
      const value = await done<Value | undefined>(values.get(key))
      if (value === undefined) return
      const next = change(value)
      await done(values.put(next, key))
      return next
    },
    remove: async (start: string) => done((await store('readwrite')).delete(beginningWith(start))),
  }
}
