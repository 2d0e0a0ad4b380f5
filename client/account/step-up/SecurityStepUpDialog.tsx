import { type ComponentType, useEffect, useState } from 'react'
import { cancelled, repeatAfterStepUp, type StepUpRequest } from '#client/account/step-up/repeatAfterStepUp.ts'
import { useAuth } from '#client/core/session/useAuth.ts'

interface Asking {
  Question: ComponentType<Pick<Asking, 'settle'>>
  /** Lets all who wait go on, or tells them why not. */
  settle: (problem?: Error) => void
}

/** Asks the signed-in person for a code when a change needs one. What draws the question is loaded only then. */
export function SecurityStepUpDialog() {
  const accountId = useAuth().user?.id
  const [asking, setAsking] = useState<Asking>()

  useEffect(() => {
    if (!accountId) return
    const waiting: StepUpRequest[] = []
    function settle(problem?: Error) {
      for (const { resolve, reject } of waiting.splice(0)) {
        if (problem) reject(problem)
        else resolve()
      }
      setAsking(undefined)
    }
    async function ask({ detail }: CustomEvent<StepUpRequest>) {
      if (waiting.push(detail) > 1) return // one code is enough for all
      try {
        const { StepUpQuestion: Question } = await import('#client/account/step-up/StepUpQuestion.tsx')
        if (waiting.length) setAsking({ Question, settle })
      } catch (error) {
        settle(error as Error)
      }
    }
    const listen = (event: CustomEvent<StepUpRequest>) => void ask(event)
    window.addEventListener('ririda:security-step-up', listen)
    const stopRepeating = repeatAfterStepUp()
    return () => {
      window.removeEventListener('ririda:security-step-up', listen)
      stopRepeating()
      settle(cancelled())
    }
  }, [accountId])

  return asking && <asking.Question settle={asking.settle} />
}
