import type { RecordOf } from '#common/core/records.ts'
import type { Rule } from '#server/core/access.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { isSameSecret } from '#server/core/isSameSecret.ts'
import { findSigningKey } from '#server/core/outside/findSigningKey.ts'
import { signEvent } from '#server/core/outside/signEvent.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { findHome } from '#server/core/reach/places.ts'
import type { Settings } from '#server/core/settings.ts'
import { bridgeClosed, otherBridge } from '#server/crm/messaging/telephony/errors.ts'

interface FromBridge {
  connection_id: string
  instanceId: string
}

/** So far the clock of a bridge may be off. */
const MOST_OFF_MS = 5 * 60_000

/** Only whoever has the key of a connection tells of its calls. All others hear the same, whatever is wrong. */
export function signedByBridge(settings: Settings): Rule<FromBridge> {
  async function findKey({ connection_id }: FromBridge, { queries }: Reading) {
    const found = await findSigningKey(queries, settings, 'PbxConnection', connection_id)
    if (!found) throw forbidden()
    return found.key
  }
  return {
    needs: 'nothing',
    admit: findKey,
    async check(named, c) {
      const { posted } = c.origin
      const { 'ririda-timestamp': time = '', 'ririda-signature': signature = '' } = posted?.headers ?? {}
      if (!(Math.abs(Number(time) - Date.now()) <= MOST_OFF_MS)) throw forbidden()
      const right = `sha256=${signEvent(await findKey(named, c), String(time), String(posted!.body))}`
      if (!isSameSecret(String(signature), right)) throw forbidden()
    },
  }
}

/** When a bridge has signed what it says, by its own clock. */
export const signedAt = ({ origin: { posted } }: Pick<Reading, 'origin'>) =>
  Number(posted?.headers['ririda-timestamp'] ?? 0)

/** Works in the workspace of a connection, for the bridge that may tell of its calls. */
export async function openConnection<C extends Changing | Reading>(
  system: C,
  { connection_id, instanceId }: FromBridge,
) {
  const { home } = (await findHome(system.queries, ['PbxConnection'], connection_id))!
  // What bridges send is the workspace's own: by that name their files are kept, and counted together.
  const c = system.as({ ...systemOf(home), account: home }) as C
  const connection: RecordOf<'PbxConnection'> = await c.asSystem.get('PbxConnection', connection_id)
  if (connection.instanceId !== instanceId) throw otherBridge()
  if (!connection.enabled || connection.archived) throw bridgeClosed()
  return { c, connection }
}
