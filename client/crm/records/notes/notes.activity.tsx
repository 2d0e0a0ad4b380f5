import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { PrivateNote } from '#client/crm/records/shared/PrivateNote.tsx'

export default {
  follows: ['CrmNote'],
  views: {
    NOTE_ADDED: {
      nameOf: () => ['Private note', 'یادداشت خصوصی', 'Özel not'],
      Whole: ({ event, name, ...rest }) => <PrivateNote note={event} label={name} {...rest} />,
    },
  },
} satisfies FeatureActivities
