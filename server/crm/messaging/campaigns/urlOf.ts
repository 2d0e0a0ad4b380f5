import type { RecordOf } from '#common/core/records.ts'
import type { CrmSectionKey } from '#common/crm/foundation/sections.ts'

const sections = { SMS: 'campaigns', EMAIL: 'email-campaigns' } as const satisfies Record<string, CrmSectionKey>

/** Where the page of a campaign is. */
export const urlOf = ({ id, channel }: Pick<RecordOf<'CrmCampaign'>, 'id' | 'channel'>) =>
  `/CRM?section=${sections[channel]}&campaign=${id}`
