import '#server/crm/messaging/campaigns/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const sourceGone = refusal(
  409,
  'CAMPAIGN_SOURCE_GONE',
  'The segment, the template or the account of this campaign is gone. Choose another one.',
)
export const segmentPrivate = refusal(
  409,
  'CAMPAIGN_SEGMENT_PRIVATE',
  'The segment of this campaign is only for whoever has made it. They can share it with everybody.',
)
export const audienceTooLarge = refusal(
  409,
  'CAMPAIGN_TOO_LARGE',
  'A campaign reaches {0} customers at once. Choose a smaller segment.',
)
export const audienceIncomplete = refusal(
  409,
  'CAMPAIGN_INCOMPLETE',
  'There are too many customers to look at each of them. Limit the segment further: by kind, name, owner or dates.',
)
export const campaignArchived = refusal(409, 'CAMPAIGN_ARCHIVED', 'This campaign is archived.')
export const reviewOver = refusal(409, 'CAMPAIGN_REVIEW_OVER', 'This review is over. Review the audience again.')
export const onItsWay = refusal(409, 'CAMPAIGN_ON_ITS_WAY', 'This is on its way already.')
export const runOpen = refusal(
  409,
  'CAMPAIGN_RUN_OPEN',
  'This campaign is still on its way, or has paused. Whoever launches it again would write to everybody twice: let that run end, or cancel it.',
)
export const runGoesOut = refusal(
  409,
  'CAMPAIGN_GOES_OUT',
  'This campaign is planned or on its way, and would still say what it said before. Pause it first, and then correct it.',
)
export const runFixed = refusal(
  409,
  'CAMPAIGN_RUN_FIXED',
  'While a campaign is paused, only its name, its text and its brand can change. Cancel it first to change anything else.',
)
export const nobodyLeft = refusal(409, 'CAMPAIGN_NOBODY', 'Nobody would get it.')
export const tooManyRuns = refusal(
  429,
  'CAMPAIGN_TOO_MANY_RUNS',
  'A workspace begins {0} runs a day. Please go on tomorrow.',
)
export const contactClosed = refusal(409, 'CAMPAIGN_CONTACT_CLOSED', 'Nothing can be sent there. Choose another one.')
export const runOver = refusal(409, 'CAMPAIGN_RUN_OVER', 'This run is over.')
export const tooManyParts = refusal(
  409,
  'CAMPAIGN_TOO_MANY_PARTS',
  'More text messages would be made of it than you have allowed.',
)
export const tooManyCampaigns = refusal(409, 'CAMPAIGN_TOO_MANY', 'A workspace can have {0} campaigns.')
export const lineClosed = refusal(
  409,
  'CAMPAIGN_LINE_CLOSED',
  'The account of this campaign does not send from that line at the moment.',
)
export const lineDeaf = refusal(
  409,
  'CAMPAIGN_LINE_DEAF',
  'Marketing leaves only from a line that receives answers, so that people can opt out. Turn receiving on for it.',
)
export const textAboutRecord = refusal(
  409,
  'CAMPAIGN_TEXT_ABOUT_RECORD',
  'This template speaks of a record, and a campaign has none. Choose another one.',
)
export const notUncertain = refusal(409, 'CAMPAIGN_OUTCOME_KNOWN', 'It is known already what became of this message.')
