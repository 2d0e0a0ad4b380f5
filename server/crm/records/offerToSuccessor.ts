import { moveNotes } from '#server/crm/records/moveNotes.ts'
import { offerSuccession } from '#server/crm/records/shared/offerSuccession.ts'

offerSuccession(moveNotes)
