import { useEffect } from 'react'
import { followConsole } from '#client/console/shared/followConsole.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'

/** What the server answers about the platform, read again whenever an operator has changed something. */
export function useConsoleAnswer<Answer>(read: () => Promise<Answer>) {
  const answer = useAnswer(read)
  const { refresh } = answer
  useEffect(() => followConsole(refresh), [refresh])
  return answer
}
