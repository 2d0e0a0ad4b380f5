import type { ActionParams, ActionType } from '#common/automations/catalogue/actions.ts'
import { type ConnectedService, connectedServices } from '#common/automations/connections/services.ts'
import { openConnection } from '#server/automations/connections/openConnection.ts'
import {
  type AskConnected,
  askSlack,
  createGithubIssue,
  createJiraIssue,
  createLinearIssue,
} from '#server/automations/connections/services.ts'
import { serviceNotConnected } from '#server/automations/errors.ts'
import { offerCall } from '#server/automations/shared/steps.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { publicFetch } from '#server/core/outside/publicFetch.ts'
import { readSecret } from '#server/core/outside/secrets.ts'
import type { Settings } from '#server/core/settings.ts'

interface Offered<Type extends ActionType, Request extends object> {
  type: Type
  service: ConnectedService
  prepare: (params: ActionParams<Type>) => Request
  /** Answers where people find what it has made. */
  call: (ask: AskConnected, request: Request) => Promise<string | void>
}

const lineOf = (text = '') => text.replace(/\s+/g, ' ').trim().slice(0, 250)

/** What stands between these would call for a whole channel, whoever has written it. */
const plain = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;')

/** Both names come from texts in which anybody may have written: they lead nowhere else. */
function readRepository(text = '') {
  const [, found] = /^(?:https:\/\/github\.com\/)?((?!\.+\/)[\w.-]+\/(?!\.+$)[\w.-]+)$/.exec(text.trim()) ?? []
  if (!found) throw wrongInput('Name the repository with its owner, as in “team/project”.')
  return found
}

/** Lets rules write in the services with which their workspace is connected. */
export function offerServices(settings: Settings, ask: typeof publicFetch) {
  const offer = <Type extends ActionType, Request extends object>({
    type,
    service,
    prepare,
    call,
  }: Offered<Type, Request>) =>
    offerCall<Type, Request>({
      type,
      isThere: async c => (await c.asSystem.list('AutomationConnection', { query: { service } })).length > 0,
      prepare: async params => prepare(params),
      async call(request, { workspace, change, signal }) {
        const connection = await change(async c => {
          const [known] = await c.systemIn(workspace).list('AutomationConnection', { query: { service } })
          const token = known && (await readSecret(c.queries, settings, known.id))
          if (!token) throw serviceNotConnected(connectedServices[service].name)
          return { ...known, token }
        })
        return { message: (await call(openConnection(ask, connection, signal), request)) ?? undefined }
      },
    })

  offer({
    type: 'send_slack',
    service: 'slack',
    prepare: ({ channel = '', message = '' }) => ({ channel: channel.trim(), text: plain(message) }),
    call: (ask, message) => askSlack(ask, 'chat.postMessage', message),
  })
  offer({
    type: 'create_github_issue',
    service: 'github',
    prepare: ({ repository, title, description = '' }) => ({
      repository: readRepository(repository),
      issue: { title: lineOf(title), body: description },
    }),
    call: (ask, { repository, issue }) => createGithubIssue(ask, repository, issue),
  })
  offer({
    type: 'create_jira_issue',
    service: 'jira',
    prepare: ({ project = '', title, description = '' }) => ({
      project: project.trim(),
      issue: { title: lineOf(title), description },
    }),
    call: (ask, { project, issue }) => createJiraIssue(ask, project, issue),
  })
  offer({
    type: 'create_linear_issue',
    service: 'linear',
    prepare: ({ team = '', title, description = '' }) => ({
      team: team.trim(),
      issue: { title: lineOf(title), description },
    }),
    call: (ask, { team, issue }) => createLinearIssue(ask, team, issue),
  })
}
