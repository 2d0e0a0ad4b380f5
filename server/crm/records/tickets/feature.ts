import { z } from 'zod'
import * as functions from '#common/crm/records/tickets/functions.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { day, id, revision } from '#server/core/inputs.ts'
import { mergeTicket, splitTicket, undoTicketComposition } from '#server/crm/records/tickets/composeTickets.ts'
import { readEffort } from '#server/crm/records/tickets/readEffort.ts'

export default feature(functions, f => {
  const access = on('CrmRecord', 'record_id', 'EDIT')
  const once = 'TICKET_COMPOSITION'
  f.function(
    'splitTicket',
    {
      input: { record_id: id, title: z.string().trim().min(1).max(200), description: z.string().max(20_000) },
      access,
      once,
    },
    splitTicket,
  )
  f.function(
    'mergeTicket',
    {
      input: {
        record_id: id,
        revision,
        target_id: id.meta({ examples: ['sample-CrmRecord'] }),
        target_revision: revision,
      },
      access,
      once,
    },
    mergeTicket,
  )
  f.function(
    'undoTicketComposition',
    {
      input: { record_id: id, revision, operation: z.enum(['SPLIT', 'MERGE']), queue_id: id.optional() },
      access,
      once,
    },
    undoTicketComposition,
  )
  f.function(
    'getServiceEffort',
    { input: { record_id: id, from: day, to: day }, access: on('CrmRecord', 'record_id', 'VIEW') },
    readEffort,
  )
})
