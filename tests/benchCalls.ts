import { once } from 'node:events'
import { Agent, type IncomingMessage, request } from 'node:http'
import { text } from 'node:stream/consumers'

/** Calls the server in somebody's name. `fetch` is so slow that it would measure itself. */
export function openCalls(address: string, person: string) {
  const agent = new Agent({ keepAlive: true })
  return async (method: string, path: string, body: object) => {
    const headers = {
      authorization: `Bearer ${person}`,
      'x-workspace-id': 'workspace',
      'content-type': 'application/json',
    }
    const sent = request(`${address}/api${path}`, { method, headers, agent }).end(JSON.stringify(body))
    const [answer] = (await once(sent, 'response')) as [IncomingMessage]
    const content = await text(answer)
    if (answer.statusCode !== 200) throw new Error(`${method} ${path}: ${content}`)
    return content
  }
}

export async function letMembersUseCrm(address: string) {
  const call = openCalls(address, 'ada')
  const [role] = JSON.parse(await call('POST', '/entities/Role/filter', { query: { id: 'workspace-user' } }))
  const roles = [{ role_id: role.id, base: role.updated_date, permissions: { 'crm.access': true } }]
  await call('POST', '/functions/saveRolePermissions', { roles })
}
