interface Permission {
  name: string
  /** Answers `prompt` while the person has not decided. */
  check: () => Promise<string>
  request: () => Promise<unknown>
}

interface Prompter {
  /** Whether the person looks at the application. */
  isActive: () => Promise<boolean>
  isCalling: () => boolean
  permissions: Permission[]
  onError: (name: string, error: unknown) => void
}

/** Asks for the phone's permissions one after another, each once, and never during a call. */
export function createPermissionPrompter({ isActive, isCalling, permissions, onError }: Prompter) {
  const asked = new Set<string>()
  let isDisposed = false
  let isWantedAgain = false
  let running: Promise<void> | undefined

  const mayAsk = async () => !isDisposed && !isCalling() && (await isActive()) && !isDisposed && !isCalling()

  async function pass() {
    for (const { name, check, request } of permissions) {
      if (!(await mayAsk())) return
      try {
        if (asked.has(name) || (await check()) !== 'prompt') continue
        if (!(await mayAsk())) return // the person may have left meanwhile
        await request()
        asked.add(name)
      } catch (error) {
        onError(name, error)
      }
    }
  }

  async function run() {
    do {
      isWantedAgain = false
      await pass()
    } while (isWantedAgain && !isDisposed)
  }

  return {
    async request() {
      if (isDisposed) return
      isWantedAgain = true
      await (running ??= run().finally(() => (running = undefined)))
    },
    dispose: () => void (isDisposed = true),
  }
}
