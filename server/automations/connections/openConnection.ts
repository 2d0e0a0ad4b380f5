import type { RecordOf } from '#common/core/records.ts'
import { withoutLastSlashes } from '#common/core/text/withoutLastSlashes.ts'
import { askService } from '#server/automations/connections/askService.ts'
import { type AskConnected, services } from '#server/automations/connections/services.ts'
import type { publicFetch } from '#server/core/outside/publicFetch.ts'

type Connection = Pick<RecordOf<'AutomationConnection'>, 'service' | 'address' | 'account'> & { token: string }

/** Speaks with a service in the name of the workspace. */
export function openConnection(
  ask: typeof publicFetch,
  { service, address, account, token }: Connection,
  signal?: AbortSignal,
): AskConnected {
  const headers = {
    accept: 'application/json',
    authorization: services[service].authorize(token, account),
    'content-type': 'application/json; charset=utf-8',
    'user-agent': 'Ririda-Automations',
  }
  return async (path, body) => {
    const request = { method: body ? 'POST' : 'GET', headers, body: body && JSON.stringify(body), signal }
    const answer = await askService(ask, `${withoutLastSlashes(address)}${path}`, request)
    return answer.json()
  }
}
