/*
 * Adds rewards to the CRM's activity view: the default export ties the REWARD kind to its name,
 * icon and content. The content shows the reward, its points and its state in words.
 */
import { useText } from '#client/crm/market/copy.ts'
import { useRewardState } from '#client/crm/market/loyalty/useRewardState.ts'
import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { RiridaStore } from '#client/ui/icons/RiridaStore.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

/**
 * Evidence gets its own paragraph, which keeps its line breaks; empty evidence leaves none behind.
 */
function Reward({ event: { state, reward, points, evidence } }: { event: CrmActivityEvent<'REWARD'> }) {
  const t = useText()
  const stateOf = useRewardState()
  return (
    <>
      <p>
        <bdi>{reward}</bdi>{' '}
        <span className="text-muted">
          · {t('{0} points', points)} · {stateOf(state)}
        </span>
      </p>
      {evidence && (
        <p dir="auto" className="whitespace-pre-line text-muted">
          {evidence}
        </p>
      )}
    </>
  )
}

export default {
  follows: ['CrmReward'],
  views: {
    REWARD: {
      nameOf: () => ['Reward', 'جایزه', 'Ödül'],
      iconOf: () => RiridaStore,
      Content: Reward,
    },
  },
} satisfies FeatureActivities
