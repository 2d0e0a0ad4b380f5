import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SavedDefinition } from '#common/crm/configuration/definitions.ts'
import type { ParticipantRole } from '#common/crm/messaging/mail/records.ts'
import type { TypedFields } from '#common/crm/records/functions.ts'

/** Its code is the id of the stage. */
export const configureStagePlaybook =
  change<(input: SavedDefinition<'CrmStagePlaybook'>) => RecordOf<'CrmStagePlaybook'>>()

export interface StageRequirement {
  code: 'PROPERTY_REQUIRED' | 'PARTICIPANT_REQUIRED' | 'ACTION_REQUIRED'
  /** The field that has to hold something. It is missing if the caller does not see that. */
  name?: string
  /** What stands there. */
  value?: unknown
  /** What somebody who takes part has to do with it. */
  role?: ParticipantRole
  isMet: boolean
  /** The caller may not fill that in, such as what belongs to the customer of a colleague, or what their role does not see. */
  isClosed?: boolean
}

/** What a stage asks of a deal, and what of that the deal has. */
export interface StageEntry {
  /** Missing where the stage asks for nothing. */
  playbook?: { id: string; version: number; name: string; guidance: string }
  requirements: StageRequirement[]
  /** The caller can let the deal pass as it is. */
  canExcept: boolean
  /** Who can give the deal what the caller may not, by email. */
  helpers?: string[]
}

export const readStageEntry = read<(input: { record_id: string; stage_id: string }) => StageEntry>()

/** Why a deal comes into a stage without all that this version of its playbook asks for. */
export interface StageException {
  playbook_id: string
  version: number
  reason: string
}

/** Brings a deal into a stage, with what was missing for that. What others have filled in meanwhile stays. */
export const enterStage = change<
  (
    input: {
      record_id: string
      stage_id: string
      /** What fields hold that the workspace has thought of itself, by their names. */
      own?: Record<string, unknown>
      exception?: StageException
    } & Pick<Partial<TypedFields<'DEAL'>>, 'amount' | 'currency' | 'expected_close'>,
  ) => RecordOf<'CrmRecord'>
>()
