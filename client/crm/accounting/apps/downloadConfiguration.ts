import { downloadBlob } from '#client/core/files/downloads.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What a bridge at the company begins with. It holds no key: whoever installs it enters that there. */
export function downloadConfiguration(profile: RecordOf<'CrmAccountingApp'>) {
  const { id: _, workspace_id: workspaceId, connection_id: connectionId, record_revision: revision, ...said } = profile
  const { vendor, productVersion, transport, apiVersion, currencyMapping, stateMapping, readContract } = said
  const configuration = {
    workspaceId,
    connectionId,
    riridaUrl: location.origin,
    providerUrl: 'https://accounting.example/',
    integrationId: null,
    providerHeaderEnvironment: {},
    profile: {
      connectionId,
      vendor,
      productVersion,
      transport,
      apiVersion,
      currencyMapping,
      stateMapping,
      readContract,
      revision,
    },
  }
  const file = new Blob([JSON.stringify(configuration, undefined, 2)], { type: 'application/json' })
  return downloadBlob(file, `ririda-${vendor.toLowerCase()}-connection.json`)
}
