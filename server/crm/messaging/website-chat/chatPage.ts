import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { RecordOf } from '#common/core/records.ts'
import { limitsOf } from '#common/crm/messaging/channels/gatewayLimits.ts'
import type { ChatGateway } from '#common/crm/messaging/website-chat/functions.ts'
import { Answer } from '#server/core/door/answer.ts'
import { notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { escapeHtml } from '#server/core/outside/escapeHtml.ts'

const entry = 'client/crm/messaging/website-chat/visit/main.tsx'
const manifest = join(import.meta.dirname, '../client/website-chat.json')

type Built = Record<string, { file: string; css?: string[] } | undefined>
/** What the build has made of the page. In development Vite makes it, whose scripts begin with this. */
const built = existsSync(manifest) ? (JSON.parse(readFileSync(manifest, 'utf8')) as Built)[entry] : undefined
const scripts = built
  ? `${(built.css ?? []).map(file => `<link rel="stylesheet" href="/${file}">`).join('')}
<script type="module" src="/${built.file}"></script>`
  : `<script type="module">
import refresh from '/@react-refresh'
refresh.injectIntoGlobalHook(window)
window.$RefreshReg$ = () => {}
window.$RefreshSig$ = () => type => type
</script>
<script type="module" src="/${entry}"></script>`

const policy = built
  ? "default-src 'none'; script-src 'self'; style-src 'self'; connect-src 'self'; base-uri 'none'; form-action 'none'; "
  : ''

/** What the page knows of a gateway. Colleagues have no name here. */
const describe = ({ id, workspace_id, enabled, archived, ...gateway }: RecordOf<'CrmChannel'>): ChatGateway => {
  const { filesPerMessage, attachmentBytes } = limitsOf(gateway.limits)
  return {
    workspace: workspace_id ?? '',
    id,
    label: gateway.outward_label ?? '',
    origin: gateway.origin ?? '',
    language: gateway.locale,
    isOpen: enabled && !archived,
    filesPerMessage,
    fileBytes: attachmentBytes,
  }
}

export async function findGateway(c: Reading, workspace: string, id: string) {
  const query = { id, channel: 'WEBSITE' } as const
  const [gateway] = await c.systemIn(workspace).list('CrmChannel', { query, limit: 1 })
  if (!gateway) throw notFound()
  return gateway
}

/** The page that a website frames. No other one can, and it asks for nothing by itself. */
export async function serveChatPage({ workspace, gateway_id }: { workspace: string; gateway_id: string }, c: Reading) {
  const gateway = describe(await findGateway(c, workspace, gateway_id))
  const html = `<!doctype html>
<html translate="no">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<meta name="robots" content="noindex">
<title>${escapeHtml(gateway.label)}</title>
${scripts}
</head>
<body><div id="chat" data-gateway="${escapeHtml(JSON.stringify(gateway))}"></div></body>
</html>`
  return new Answer(html, {
    type: 'text/html; charset=utf-8',
    headers: {
      'content-security-policy': `${policy}frame-ancestors ${gateway.origin}`,
      'referrer-policy': 'no-referrer',
      'cache-control': 'no-cache',
    },
  })
}
