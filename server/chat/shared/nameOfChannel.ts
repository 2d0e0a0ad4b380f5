import { hasFirstName } from '#common/chat/hasFirstName.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { textIn } from '#server/chat/copy.ts'

/** What people know a channel by. A conversation of two has no name. */
export const nameOfChannel = (channel: RecordOf<'ChatChannel'>, language: Language) =>
  hasFirstName(channel) ? textIn(language)('General') : channel.name
