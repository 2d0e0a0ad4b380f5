import type { RecordOf } from '#common/core/records.ts'
import type { ConsentChannel } from '#common/crm/consent/consentStatus.ts'
import type { TypedCampaign } from '#common/crm/messaging/campaigns/functions.ts'
import type { CampaignChannel, PauseReason } from '#common/crm/messaging/campaigns/records.ts'
import type { MessageState } from '#common/crm/messaging/conversations/records.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import type { Working } from '#server/core/jobs/jobs.ts'

type Run = RecordOf<'CrmCampaignRun'>
/** Where a campaign leaves, and what it says. */
export type CampaignSource = Omit<TypedCampaign, 'name' | 'segment_id' | 'channel'> &
  Pick<RecordOf<'CrmCampaign'>, 'experiment' | 'brand'>
export type CampaignReads = Pick<Reading, 'asSystem' | 'caller' | 'check' | 'get' | 'list' | 'queries' | 'signer'>

export interface Stores {
  change: <Result>(work: (c: Changing) => Result | Promise<Result>) => Promise<Result>
}

/** What is known of a campaign before anybody is written to. */
export interface Opened {
  /** Whether a number or address can be reached from there at all. */
  canReach?: (contact_key: string) => boolean
  /** How many text messages are made for somebody of this name. */
  partsOf?: (name: string) => number
  /** Which of two texts somebody gets. */
  variantOf?: (customer_id: string) => 'A' | 'B' | undefined
}

/** Somebody whose turn it is. Consent and contact were just asked for again. */
export interface Recipient {
  /** The place in the run. */
  id: number
  customer_id: string
  /** What they are called who read it. */
  name: string
  contact_key: string
  value: string
  variant?: 'A' | 'B' | null
}

/** What somebody gets. `body` is kept, if it is short. */
export interface Letter {
  body?: string
}

interface Taken<L extends Letter> {
  /** For the first of them, as many as may leave now. The others stay in the run. */
  letters: L[]
  /** It stops until somebody has looked at it. */
  pause?: PauseReason
  /** It goes on by itself then. */
  until?: Date
  /** Until then it waits for what people may have answered. */
  awaitsTexts?: true
}

/**
 * A letter has surely not left, and is tried again for a day, or for some hours if none of the run leaves. `pause`: nothing of the run leaves
 * until somebody has looked at it. `isAboutReader`: others get theirs meanwhile.
 */
export class Held extends Error {
  readonly pause?: PauseReason
  readonly isAboutReader: boolean
  constructor({ pause, isAboutReader = false }: { pause?: PauseReason; isAboutReader?: boolean } = {}) {
    super(pause ?? 'It waits.')
    this.pause = pause
    this.isAboutReader = isAboutReader
  }
}

interface CampaignChannelRules<L extends Letter> {
  /** By which sort of consent people get it. That also says whether it goes to a number or an address. */
  consent: ConsentChannel
  /** Looks whether the campaign could leave so, in the name of the caller, and refuses if not. */
  open: (campaign: CampaignSource, c: CampaignReads) => Promise<Opened>
  /** Writes to those whose turn it is. In the same transaction they are noted as being written to, so it counts what it takes. */
  take: (run: Run, recipients: readonly Recipient[], c: Changing) => Promise<Taken<L>>
  /**
   * Hands one letter over, outside of any transaction and never twice. It throws `NotSent` if it was refused, and `Held` if it has not left;
   * after any other error nobody knows.
   */
  send: (
    sending: { run: Run; recipient: Recipient; letter: L },
    work: Pick<Working, 'change' | 'signal'>,
  ) => Promise<{ state?: Extract<MessageState, 'ACCEPTED' | 'DELIVERED'>; external_id?: string }>
  /** Asks what has become of some, if nobody tells us. Those of whom the provider does not know are left out. */
  lookUp?: (
    sent: { run: Run; external_ids: readonly string[] },
    stores: Stores,
  ) => Promise<ReadonlyMap<string, { state: MessageState; problem?: string }>>
}

const channels = new Map<CampaignChannel, CampaignChannelRules<Letter>>()

/**
 * Says how campaigns leave on a channel: the feature of that channel calls this. Who gets them, who steers them, and
 * what is shown of them is the same on all channels.
 */
export const offerCampaignChannel = <L extends Letter>(channel: CampaignChannel, rules: CampaignChannelRules<L>) =>
  void channels.set(channel, rules as unknown as CampaignChannelRules<Letter>)

export const campaignChannel = (channel: CampaignChannel) => {
  const found = channels.get(channel)
  if (!found) throw new Error(`Nobody sends campaigns by ${channel}.`)
  return found
}
