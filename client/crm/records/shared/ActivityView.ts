import type { ComponentType, ReactNode } from 'react'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import type { Kind } from '#common/core/records.ts'
import type { Words } from '#common/core/text/words.ts'
import type { CrmActivityEvent, CrmActivityKind } from '#common/crm/records/timeline.ts'

/** How an event reads in a timeline: what it was, who has done it, and below that what else there is to say. */
export interface ActivityView<Kind extends CrmActivityKind = CrmActivityKind> {
  /** What people call it. */
  nameOf: (event: CrmActivityEvent<Kind>) => Words
  iconOf?: (event: CrmActivityEvent<Kind>) => RiridaIcon | undefined
  Content?: ComponentType<{ event: CrmActivityEvent<Kind> }>
  /** Instead of all that, for what reads like nothing else. `about` names the record where that is not clear. */
  Whole?: ComponentType<{ event: CrmActivityEvent<Kind>; name: string; time: ReactNode; about: ReactNode }>
}

/** How the events of a feature read. It stands in a file `….activity.tsx`, which is found by its name. */
export interface FeatureActivities {
  /** Timelines are read afresh when some of these have changed. Those of customers and records count anyway. */
  follows?: readonly Kind[]
  views: { readonly [Each in CrmActivityKind]?: ActivityView<Each> }
}
