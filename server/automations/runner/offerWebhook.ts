import { askService } from '#server/automations/connections/askService.ts'
import { programName } from '#server/automations/shared/programName.ts'
import { offerCall } from '#server/automations/shared/steps.ts'
import { wrongInput } from '#server/core/errors.ts'
import { publicFetch } from '#server/core/outside/publicFetch.ts'

interface Sent {
  url: string
  body: string
  rules: string[]
}

/** Lets rules tell another program what has happened. */
export const offerWebhook = (ask = publicFetch) =>
  offerCall<'send_webhook', Sent>({
    type: 'send_webhook',
    async prepare({ url = '', message }, { c, event, task, rule, run }) {
      if (!URL.canParse(url) || new URL(url).protocol !== 'https:') throw wrongInput('Enter an address with https.')
      const about = task && { id: task.id, title: task.title, status: task.status, due_date: task.due_date }
      const said = { event: event.type, run, rule, message, context: event.context, task: about }
      return { url, body: JSON.stringify(said), rules: c.caller.cause?.rules ?? [] }
    },
    async call({ url, body, rules }, { signal }) {
      const headers = { 'content-type': 'application/json', 'user-agent': programName(rules) }
      await askService(ask, url, { method: 'POST', headers, body, signal })
    },
  })
