import * as functions from '#common/chat/functions.ts'
import { serveChannels } from '#server/chat/channels/serveChannels.ts'
import { serveContacts } from '#server/chat/contacts/serveContacts.ts'
import { serveLinks } from '#server/chat/links/serveLinks.ts'
import { serveMessages } from '#server/chat/messages/serveMessages.ts'
import { serveReading } from '#server/chat/reading/serveReading.ts'
import { serveScheduling } from '#server/chat/scheduled/serveScheduling.ts'
import { serveSearch } from '#server/chat/search/serveSearch.ts'
import { serveSignals } from '#server/chat/signals/serveSignals.ts'
import { feature } from '#server/core/feature.ts'

export default feature(functions, f => {
  serveChannels(f)
  serveMessages(f)
  serveReading(f)
  serveContacts(f)
  serveScheduling(f)
  serveSearch(f)
  serveSignals(f)
  serveLinks(f)
})
