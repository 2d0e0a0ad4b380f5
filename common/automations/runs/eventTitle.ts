import type { EventContext } from '#common/automations/model/event.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'

/** What an event was about, in a few words. Responses to one form are told apart by their first ones. */
export const eventTitle = ({ title, response_id, description }: EventContext) =>
  (response_id ? joinFacts([title, description]) : title) || undefined
