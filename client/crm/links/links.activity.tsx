/*
 * Supplies name, icon and content for two events in a record's activity: work connected and a
 * connection removed. Both share one link to the resource, taken from the event itself, so an
 * entry still leads to the item after the connection has gone.
 */
import { Link } from 'react-router'
import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { searchResultPath } from '#client/shell/shared/searchResultPath.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaUnlink } from '#client/ui/icons/RiridaUnlink.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

const Resource = ({ event: { resource } }: { event: CrmActivityEvent<'RESOURCE_LINKED' | 'RESOURCE_UNLINKED'> }) => (
  <Link dir="auto" className="crm-event-record ltr:text-left rtl:text-right" to={searchResultPath(resource)}>
    {resource.title}
  </Link>
)

export default {
  views: {
    RESOURCE_LINKED: {
      // The names stand in the order English, Persian, Turkish.
      nameOf: () => ['Existing work connected', 'اتصال یک کار', 'Bir iş bağlandı'],
      iconOf: () => RiridaLink,
      Content: Resource,
    },
    RESOURCE_UNLINKED: {
      nameOf: () => ['Work connection removed', 'برداشتن ارتباط کار', 'Bir işin bağlantısı kaldırıldı'],
      iconOf: () => RiridaUnlink,
      Content: Resource,
    },
  },
} satisfies FeatureActivities
