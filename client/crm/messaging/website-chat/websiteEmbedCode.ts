import type { RecordOf } from '#common/core/records.ts'

const escape = (text: string) => text.replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;')

/** What a website puts into its page to show the chat: a frame, and a script that answers it alone. */
export function websiteEmbedCode(
  { id, outward_label = '' }: Pick<RecordOf<'CrmChannel'>, 'id' | 'outward_label'>,
  embedUrl: string,
) {
  const frame = `ririda-support-${id}`
  // In a script, "</" would end it.
  const literal = (text: string) => JSON.stringify(text).replaceAll('<', '\\u003c')
  return `<iframe id="${escape(frame)}" src="${escape(embedUrl)}" title="${escape(outward_label)}" style="width:100%;max-width:420px;height:600px;border:0"></iframe>
<script>window.addEventListener("message",function(e){var f=document.getElementById(${literal(frame)});if(f&&e.origin===${literal(new URL(embedUrl).origin)}&&e.source===f.contentWindow&&e.data&&e.data.type==="ririda-website-chat:ready")f.contentWindow.postMessage({type:"ririda-website-chat:init"},${literal(new URL(embedUrl).origin)})})</script>`
}
