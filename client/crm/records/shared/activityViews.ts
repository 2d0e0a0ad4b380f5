import type { ActivityView, FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import type { Kind } from '#common/core/records.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

/** Every something.activity.tsx, wherever it lies. */
const features = Object.values(
  import.meta.glob<FeatureActivities>('../../../**/*.activity.tsx', { import: 'default', eager: true }),
)

const views = Object.assign({}, ...features.map(feature => feature.views)) as FeatureActivities['views']

/** Undefined while the page is older than what the server tells of. */
export const viewOf = ({ kind }: CrmActivityEvent) => views[kind] as ActivityView | undefined

/** The records whose changes show in timelines, beside those of the customer and the records themselves. */
export const followedKinds: ReadonlySet<Kind> = new Set(features.flatMap(({ follows = [] }) => follows))
