import { listOpenLinks } from '#server/crm/links/shared/openLinks.ts'
import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'

offerActivity<'RESOURCE_LINKED' | 'RESOURCE_UNLINKED'>({
  async read({ records, until, limit }, c) {
    const record_id = records.map(({ id }) => id)
    const links = await listOpenLinks({ record_id, withPast: true, until, limit }, c)
    return links.map(({ link: { id, created_date, created_by, past, record_id: about }, resource }) => ({
      id,
      created_date,
      created_by,
      kind: past === 'REMOVED' ? 'RESOURCE_UNLINKED' : 'RESOURCE_LINKED',
      about,
      resource,
    }))
  },
})
