import '#server/website/copy.ts'
import { feature } from '#server/core/feature.ts'
import { serveMessages } from '#server/website/serveMessages.ts'
import { serveSite } from '#server/website/serveSite.ts'

export default feature({}, f => {
  serveSite(f)
  serveMessages(f)
})
