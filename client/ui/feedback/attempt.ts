import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { toast, type ToastOptions } from '#client/ui/feedback/toast.ts'

interface Outcomes {
  /** What to say when it fails, such as "The list was not moved". The reason stands below. */
  failed: string
  /** Without it nothing is said, because everybody sees that it has worked. */
  done?: string | ToastOptions
}

/** Does what a person has asked for, and says how it ended. Answers whether it has worked. */
export async function attempt(work: () => Promise<unknown>, { failed, done }: Outcomes) {
  try {
    await work()
  } catch (error) {
    toast({ variant: 'destructive', title: failed, description: localizeUiError(error) })
    return false
  }
  if (done) toast(typeof done === 'string' ? { title: done } : done)
  return true
}
