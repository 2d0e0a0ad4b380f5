import { useText } from '#client/crm/market/copy.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'

/** The last box of a form: whoever saves it has looked through `choice`, as it is now. */
export function useReviewTick(...choice: unknown[]) {
  const t = useText()
  const [isReviewed, setReviewed] = useReview(...choice)
  const tick = (
    <Checkbox checked={isReviewed} onCheckedChange={setReviewed}>
      {t('I reviewed these original sources and this proposal.')}
    </Checkbox>
  )
  return [isReviewed, tick] as const
}
