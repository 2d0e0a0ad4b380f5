import type { ConnectedService } from '#common/automations/connections/services.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Asks the service first whether it knows the token, and keeps nothing that does not work. */
export const connectAutomationService = read<
  (input: {
    service: ConnectedService
    address: string
    account: string
    /** Nothing: the one that is stored. */
    token?: string
  }) => RecordOf<'AutomationConnection'>
>({ isDirect: true })

export const disconnectAutomationService = change<(input: { service: ConnectedService }) => { done: true }>()
