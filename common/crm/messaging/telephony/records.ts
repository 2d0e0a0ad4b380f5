import type { Definition } from '#common/crm/configuration/definitions.ts'

/** OBSERVED: it rings. ACTIVE: somebody has answered. */
export const PBX_CALL_STATUSES = ['OBSERVED', 'ACTIVE', 'ENDED'] as const
export type PbxCallStatus = (typeof PBX_CALL_STATUSES)[number]

/** What becomes of a call that a colleague has asked for. UNKNOWN: nobody can say whether anybody was connected. */
export const CALL_PHASES = [
  'QUEUED',
  'RINGING_COLLEAGUE',
  'RINGING_CUSTOMER',
  'CONNECTED',
  'UNKNOWN',
  'FAILED',
  'COMPLETED',
] as const
export type CallPhase = (typeof CALL_PHASES)[number]
export const RUN_STATUSES = ['PENDING', 'RUNNING', 'ENDED'] as const

/** Whether a run is over, as far as anybody knows. */
export const isOver = (phase: CallPhase) => phase === 'UNKNOWN' || phase === 'FAILED' || phase === 'COMPLETED'
export const runStatusOf = (phase: CallPhase) =>
  phase === 'QUEUED' ? 'PENDING' : isOver(phase) ? 'ENDED' : ('RUNNING' as const)

export interface RecordingPolicy {
  /** Whether recordings of calls are taken. */
  recordings: boolean
  /** Where it stands that this is allowed. */
  policyReference: string
  /** For so many days they can be heard in the CRM. */
  visibilityDays: number
}

/** A telephone exchange, and the bridge beside it that tells of its calls. The key of the bridge is a secret. */
export interface PbxConnection extends Definition {
  /** A UUID: no other bridge may tell of these calls. */
  instanceId: string
  /** These people read what comes in there. */
  owner_email: string
  team_id: string | null
  enabled: boolean
  policy: RecordingPolicy
}

/** How colleagues place calls through an exchange. */
export interface OutboundCallingPolicy {
  enabled: boolean
  /** The part of its dialplan that dials numbers. */
  context: string
  timeoutSeconds: number
  agents: { email: string; extension: string }[]
}

/** Who called, and what the exchange says of that. */
interface PbxCall {
  connection_id: string
  /** Whose call it is as long as it belongs to no record: the people of the connection. */
  inbox_id: string
  /** As it was called then: whoever reads the record may not know the connection. */
  connectionName: string
  /** The exchange's own id of the call. */
  providerCallId: string
  /** Empty if the exchange gave none. */
  callerNumber: string
  status: PbxCallStatus
  channelState: string
  /** False if the bridge has missed a part of it. */
  sourceComplete: boolean
  started_at: string
  answered_at?: string | null
  ended_at?: string | null
  /** The colleague who has that extension. */
  answered_by?: string | null
  /** Where it belongs, once somebody has reviewed that. */
  record_id?: string | null
  /** Whose number it was, or why somebody has connected it by hand. */
  customer_id?: string | null
  manualReason?: string
}

export interface Talk {
  /** Missing if nobody has answered. */
  answered_at?: string | null
  ended_at?: string | null
}
declare module '#common/crm/records/timeline.ts' {
  interface CrmActivities {
    CUSTOMER_CALLED: Talk
    /** With what the colleague has noted after it. */
    CUSTOMER_WAS_CALLED: Talk & { wrapup?: string }
  }
}

declare module '#common/core/records.ts' {
  interface Records {
    PbxConnection: PbxConnection
    /** How far the bridge of a connection has told, in the words of the server: each change of the connection itself is somebody's. */
    PbxStream: {
      connection_id: string
      /** The number of what it has said last. */
      sequence: number
      heard_at: string
      /** Since when nothing comes, although the connection is enabled. */
      silent_since?: string | null
      /** When something was last found to be missing. */
      lastGapAt?: string | null
    }
    PbxCall: PbxCall
    /** A recording of a call. */
    PbxRecording: {
      call_id: string
      file_url: string
      completedAt: string
      /** What the exchange has noted of the consent. */
      consent: string
    }
    PbxCallingPolicy: OutboundCallingPolicy & { connection_id: string }
    /** A call that a colleague has placed from a record. */
    OutboundCallRun: {
      record_id: string
      connection_id: string
      /** Who is called, and with which number. */
      customer_id: string
      number: string
      /** On which the colleague is rung first. */
      extension: string
      caller_email: string
      status: (typeof RUN_STATUSES)[number]
      phase: CallPhase
      /** When the bridge last said something of it. */
      heard_at: string
      /** When the exchange got it. Before that nobody was called. */
      taken_at?: string | null
      connected_at?: string | null
      ended_at?: string | null
      /** What the colleague has noted after the call. */
      wrapup?: string
    }
  }
}
