import '#client/ui/theme/tokens.css'
import '#client/crm/messaging/website-chat/visit/visit.css'
import { createRoot } from 'react-dom/client'
import { createVisit } from '#client/crm/messaging/website-chat/visit/createVisit.ts'
import { VisitorChat } from '#client/crm/messaging/website-chat/visit/VisitorChat.tsx'
import { textIn } from '#client/crm/messaging/website-chat/visit/visitWords.ts'
import type { Language } from '#common/core/text/language.ts'
import type { ChatGateway } from '#common/crm/messaging/website-chat/functions.ts'

const place = document.getElementById('chat')!
const gateway = JSON.parse(place.dataset.gateway!) as ChatGateway

const [wanted = 'en'] = /^(fa|tr)/i.exec(gateway.language === 'auto' ? navigator.language : gateway.language) ?? []
const language = wanted.toLowerCase() as Language
const root = document.documentElement
root.lang = language
root.dir = language === 'fa' ? 'rtl' : 'ltr'
const darkness = matchMedia('(prefers-color-scheme: dark)')
const follow = () => root.classList.toggle('dark', darkness.matches)
follow()
darkness.addEventListener('change', follow)

const app = createRoot(place)
if (window.parent === window)
  app.render(<p className="visit-end">{textIn(language)('This chat opens on {0}.', gateway.origin)}</p>)
else {
  // The website has to say that it wants the chat, and nobody else can.
  const ready = () => window.parent.postMessage({ type: 'ririda-website-chat:ready' }, gateway.origin)
  const timer = setInterval(ready, 500)
  const hear = ({ source, origin, data }: MessageEvent<{ type?: unknown } | null>) => {
    if (source !== window.parent || origin !== gateway.origin || data?.type !== 'ririda-website-chat:init') return
    clearInterval(timer)
    window.removeEventListener('message', hear)
    app.render(<VisitorChat gateway={gateway} visit={createVisit(gateway)} language={language} />)
  }
  window.addEventListener('message', hear)
  ready()
}
