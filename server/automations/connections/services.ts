import { z } from 'zod'
import type { ConnectedService } from '#common/automations/connections/services.ts'
import { serviceRefused } from '#server/automations/errors.ts'

/** Asks a connected service, and answers what it says. Without a body it only reads. */
export type AskConnected = (path: string, body?: object) => Promise<unknown>

interface Service {
  /** How it wants to be told the token. */
  authorize: (token: string, account: string) => string
  /** Asks for something that it tells only those whom it knows. */
  check: (ask: AskConnected) => Promise<unknown>
}

const bearer = (token: string) => `Bearer ${token}`

export const services: Record<ConnectedService, Service> = {
  slack: { authorize: bearer, check: ask => askSlack(ask, 'auth.test', {}) },
  github: { authorize: bearer, check: ask => ask('/user') },
  jira: {
    authorize: (token, account) =>
      account ? `Basic ${Buffer.from(`${account}:${token}`).toString('base64')}` : bearer(token),
    check: ask => ask('/rest/api/2/myself'),
  },
  linear: { authorize: token => token, check: ask => askLinear(ask, '{ viewer { id } }', {}) },
}

/** What a service says, as far as it matters here. What is something else was no answer. */
function read<Schema extends z.ZodType>(schema: Schema, said: unknown) {
  const { data, error } = schema.safeParse(said)
  if (error) throw new Error(`A service answers something else: ${z.prettifyError(error)}`)
  return data as z.output<Schema>
}

const reasonOf = (reason: string | undefined) => serviceRefused((reason || '?').slice(0, 200))

/** It says in the answer itself whether it has done it. */
export async function askSlack(ask: AskConnected, method: string, body: object) {
  const { ok, error } = read(z.object({ ok: z.boolean(), error: z.string().optional() }), await ask(`/${method}`, body))
  if (!ok) throw reasonOf(error)
}

export async function createGithubIssue(ask: AskConnected, repository: string, issue: object) {
  const created = await ask(`/repos/${repository}/issues`, issue)
  return read(z.object({ html_url: z.string() }), created).html_url
}

const project = z.object({ issueTypes: z.array(z.object({ id: z.string(), name: z.string(), subtask: z.boolean() })) })

/** Each project has issue types of its own: it becomes a task where there are any, and otherwise whatever comes first. */
export async function createJiraIssue(
  ask: AskConnected,
  key: string,
  { title, description }: { title: string; description: string },
) {
  const { issueTypes } = read(project, await ask(`/rest/api/2/project/${encodeURIComponent(key)}`))
  const types = issueTypes.filter(({ subtask }) => !subtask)
  const type = types.find(({ name }) => name === 'Task') ?? types[0]
  const fields = { project: { key }, summary: title, description, issuetype: { id: type?.id } }
  return read(z.object({ key: z.string() }), await ask('/rest/api/2/issue', { fields })).key
}

async function askLinear(ask: AskConnected, query: string, variables: object) {
  const answer = z.object({ data: z.unknown(), errors: z.array(z.object({ message: z.string() })).optional() })
  const { data, errors } = read(answer, await ask('/graphql', { query, variables }))
  if (errors?.length) throw reasonOf(errors[0]!.message)
  return data
}

const teams = z.object({ teams: z.object({ nodes: z.array(z.object({ id: z.string() })) }) })
const created = z.object({ issueCreate: z.object({ issue: z.object({ url: z.string() }) }) })

/** People know teams by their keys or names, and the service wants their ids. */
export async function createLinearIssue(ask: AskConnected, team: string, issue: object) {
  const named = 'filter: { or: [{ key: { eqIgnoreCase: $team } }, { name: { eqIgnoreCase: $team } }] }'
  const found = await askLinear(ask, `query ($team: String!) { teams(${named}) { nodes { id } } }`, { team })
  const [known] = read(teams, found).teams.nodes
  if (!known) throw reasonOf(team)
  const create = 'mutation ($input: IssueCreateInput!) { issueCreate(input: $input) { issue { url } } }'
  return read(created, await askLinear(ask, create, { input: { ...issue, teamId: known.id } })).issueCreate.issue.url
}
