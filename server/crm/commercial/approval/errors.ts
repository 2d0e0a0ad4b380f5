import '#server/crm/commercial/approval/copy.ts'
import { QUOTE_READINESS_REASONS, type QuoteReadinessReason } from '#common/crm/commercial/approval/readiness.ts'
import { refusal } from '#server/core/errors.ts'

export const alreadyDecided = refusal(409, 'CRM_APPROVAL_DECIDED', 'You have decided this already.')
export const approvalOver = refusal(
  409,
  'CRM_APPROVAL_OVER',
  'This request is over. The quotation or the rules may have changed.',
)
export const approvalRunning = refusal(409, 'CRM_APPROVAL_RUNNING', 'Somebody has asked for this approval already.')
export const editingOver = refusal(
  409,
  'CRM_QUOTE_EDITING_OVER',
  'Quotations get new versions for {0} working days, and these are over. Please write a new one.',
)
export const newerVersion = refusal(
  409,
  'CRM_QUOTE_VERSION_CHANGED',
  'Version {0} was saved meanwhile. Look at that first.',
)
export const noApprovalNeeded = refusal(409, 'CRM_APPROVAL_NOT_NEEDED', 'This quotation needs no approval now.')
export const noSeries = refusal(
  403,
  'CRM_NO_SERIES',
  'A quotation needs an official number, and you may use none of the series for them.',
)
export const notAsked = refusal(409, 'NOT_ASKED', 'Others are asked to decide this.')
export const productTwice = refusal(
  409,
  'CRM_PRODUCT_TWICE',
  '“{0}” stands there more than once. Put it together in one item.',
)
export const quotationArchived = refusal(
  409,
  'CRM_QUOTE_ARCHIVED',
  'This quotation is archived. You can decide once somebody has restored it.',
)
export const reviewerGone = refusal(
  409,
  'CRM_REVIEWER_GONE',
  'One of the reviewers cannot decide about quotations. Choose somebody else.',
)
export const reviewerMissing = refusal(400, 'CRM_REVIEWER_MISSING', 'Choose who decides.')
export const seriesToChoose = refusal(400, 'CRM_SERIES_TO_CHOOSE', 'Choose the series of the official number.')
export const statusInTheWay = refusal(
  409,
  'CRM_QUOTE_STATUS',
  'The status of the quotation does not allow this. Somebody may have changed it.',
)
const notYet = refusal(409, 'CRM_QUOTE_NOT_READY', '{0}')
const pricesChanged = refusal(
  409,
  'CRM_QUOTE_NOT_READY',
  'The price is another now: {0}. Save a new version with the prices of today.',
)
const pricesGone = refusal(
  409,
  'CRM_QUOTE_NOT_READY',
  'The price that was chosen is there no longer: {0}. Save a new version with another one.',
)

/** In the words in which screens say it too. */
export const notReady = (reason: QuoteReadinessReason, changedItems: readonly string[] = []) =>
  changedItems.length && (reason === 'REVIEW_CHANGED' || reason === 'SOURCE_UNAVAILABLE')
    ? (reason === 'REVIEW_CHANGED' ? pricesChanged : pricesGone)(changedItems.join(', ')).with({ reason })
    : notYet(QUOTE_READINESS_REASONS[reason][0]).with({ reason })
