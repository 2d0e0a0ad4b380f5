import type { ConnectionState } from '#common/connections/connectionState.ts'
import type { Definition } from '#common/crm/configuration/definitions.ts'
import type { GatewayLimits } from '#common/crm/messaging/channels/gatewayLimits.ts'

/** Services at which a workspace has an account, to which customers write. */
export const CHANNEL_KINDS = ['WHATSAPP', 'TELEGRAM', 'BALE'] as const
export type ChannelKind = (typeof CHANNEL_KINDS)[number]

/** What else one has to say, by its kind. */
export interface ChannelOptions {
  /** The WhatsApp Business Account, and the version in which its provider is spoken to. */
  wabaId?: string
  apiVersion?: string
  /** The business connection of Telegram through which the bot answers. */
  businessId?: string
  /** Bale also delivers to telephone numbers, for money. */
  businessDelivery?: boolean
}

declare module '#common/core/records.ts' {
  interface Records {
    /** Where customers write to a workspace: an account at another service, or the chat on a website of its own. */
    CrmChannel: Definition &
      ConnectionState & {
        channel: ChannelKind | 'WEBSITE'
        /** Who reads and answers what comes in there, beside the team. */
        owner_email: string
        team_id: string | null
        /** Tickets that are made of it begin here. */
        queue_id: string
        locale: 'auto' | 'en' | 'fa' | 'tr'
        /** So long its conversations are shown that belong to no record. */
        visibility_days: number
        enabled: boolean

        /** By which the service knows the account: the id of a telephone number, or of a bot. */
        account_id?: string
        options?: ChannelOptions
        /** Another program takes its messages, or has them sent to itself. */
        is_taken?: true | null
        /** WhatsApp has told us something: it knows our address. */
        is_heard?: true | null

        /** The website that shows the chat, and the name that visitors read there. */
        origin?: string
        outward_label?: string
        limits?: GatewayLimits
      }
    /** Which server process asks a service for what has come in: two at once would take messages away from each other. */
    CrmChannelTurn: { channel_id: string; holder: string; until: string }
  }
}
