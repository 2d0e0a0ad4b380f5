import { useState } from 'react'
import { useText } from '#client/office/organization/copy.ts'
import { toast } from '#client/ui/feedback/toast.ts'

/** Saves one thing after the other, and keeps why something was not saved. `write` answers whether it was. */
export function useWrite(reload: () => void) {
  const t = useText()
  const [isSaving, setIsSaving] = useState(false)
  const [problem, setProblem] = useState<unknown>()

  async function write(work: () => Promise<unknown>) {
    if (isSaving) return false
    setIsSaving(true)
    setProblem(undefined)
    try {
      await work()
      reload()
      toast({ title: t('Changes saved') })
      return true
    } catch (error) {
      setProblem(error)
      return false
    } finally {
      setIsSaving(false)
    }
  }
  return { write, isSaving, problem }
}
