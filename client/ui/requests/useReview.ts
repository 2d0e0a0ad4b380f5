import { useState } from 'react'

/**
 * Whether somebody has looked through what they are about to send. Whatever of it changes after that is to be looked at again:
 *
 *     const [isReviewed, setIsReviewed] = useReview(owner, team)
 *     <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
 */
export function useReview(...choice: unknown[]) {
  const now = JSON.stringify(choice)
  const [reviewed, setReviewed] = useState('')
  return [reviewed === now, (isReviewed: boolean) => setReviewed(isReviewed ? now : '')] as const
}
