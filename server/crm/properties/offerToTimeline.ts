import '#common/crm/properties/activity.ts'
import { mayUseField } from '#common/crm/governance/fieldAccess.ts'
import { listOwnFields } from '#server/crm/properties/shared/ownValues.ts'
import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'

offerActivity<'PROPERTY_CHANGED'>({
  async read({ records, customers, until, limit }, c) {
    const { permissions, standing, isOwner, email } = c.caller
    const holders = [...records, ...customers]
    const fields = (await listOwnFields(c)).filter(field => mayUseField(permissions, field, 'read'))
    if (!fields.length || !holders.length) return []
    const idsOf = (visibility: string) =>
      fields.flatMap(({ own }) => (own!.schema.visibility === visibility ? own!.id : []))
    // What is only for the owner of a record is told to them, and to those who configure the CRM.
    const closed = standing === 'MANAGE' || isOwner ? holders : holders.filter(each => each.owner_email === email)
    const find = async (properties: string[], among: typeof holders) =>
      properties.length && among.length
        ? c.asSystem.histories('CrmPropertyValue', {
            query: { target_id: among.map(({ id }) => id) },
            where: [{ field: 'property_id', texts: properties }],
            until,
            limit,
          })
        : []
    const changes = (await Promise.all([find(idsOf('SHARED'), holders), find(idsOf('OWNER'), closed)])).flat()
    const ids = [...new Set(changes.map(({ record_id }) => record_id))]
    const values = await c.asSystem.list('CrmPropertyValue', { query: { id: ids }, limit: ids.length })
    const valueOf = new Map(values.map(value => [value.id, value]))
    const fieldOf = new Map(fields.map(field => [field.own!.id, field]))
    return changes.flatMap(({ id, created_by, created_date, record_id, changed }) => {
      const { target_id: about, property_id } = valueOf.get(record_id) ?? {}
      const field = fieldOf.get(property_id ?? '')
      if (!about || !field || !changed.value) return []
      return { id, created_by, created_date, about, kind: 'PROPERTY_CHANGED', field, ...changed.value }
    })
  },
})
