import { z } from 'zod'
import * as functions from '#common/crm/records/page/functions.ts'
import { may, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { email, id } from '#server/core/inputs.ts'
import { listCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { share } from '#server/crm/records/page/changePeople.ts'
import { readActivity } from '#server/crm/records/page/readActivity.ts'
import { tellNewPeople } from '#server/crm/records/page/tellNewPeople.ts'
import { tellOfFormerOwner, tellOfLeftRecords, tellOfLostRole } from '#server/crm/records/page/tellOfLeftRecords.ts'
import { handOn } from '#server/crm/records/shared/handOn.ts'

// What the features tell of customers and records.
import.meta.glob('../../../**/offerToTimeline.ts', { eager: true })

const some = z.array(email).max(200)

/** What stands on the page of a lead, deal, ticket or quotation: its people, and what has become of it. */
export default feature(functions, f => {
  f.function(
    'assignRecord',
    {
      input: { record_id: id, revision: id.optional(), owner_email: email, team_id: id.nullish() },
      access: on('CrmRecord', 'record_id', 'EDIT'),
      once: 'CRM_ASSIGNMENT',
    },
    handOn,
  )
  f.function(
    'shareRecord',
    {
      input: { record_id: id, revision: id.optional(), reader_emails: some, editor_emails: some },
      access: on('CrmRecord', 'record_id', 'MANAGE'),
      once: 'CRM_SHARING',
    },
    share,
  )
  f.function(
    'getCrmActivity',
    {
      input: {
        record_id: id.optional(),
        customer_id: id.optional(),
        after: id.nullish(),
        limit: z.number().int().min(1).max(100).optional(),
      },
      access: may('crm.access'),
    },
    readActivity,
  )
  f.function('getCrmPeople', { input: {}, access: may('crm.access') }, async (_, c) =>
    (await listCrmPeople(c)).map(person => person.email),
  )
  f.follow('CrmRecord', tellNewPeople)
  f.follow('WorkspaceMembership', tellOfLeftRecords)
  f.follow('Role', tellOfLostRole)
  f.follow('Workspace', tellOfFormerOwner)
})
