import type { RecordOf } from '#common/core/records.ts'
import type { CampaignMessage } from '#common/crm/messaging/campaigns/messages.ts'

/** A run as it was when a message left: it may have been corrected since. */
export function asItLeft(
  run: RecordOf<'CrmCampaignRun'>,
  { state, leftAt }: Pick<CampaignMessage, 'state' | 'leftAt'>,
) {
  const former = state !== 'QUEUED' && run.former_letters?.find(({ until }) => (leftAt ?? '') < until)
  return former ? { ...run, experiment: null, brand: null, ...former } : run
}
