import { z } from 'zod'
import type { RecordOf } from '#common/core/records.ts'
import type { SavedDefinition } from '#common/crm/configuration/definitions.ts'
import { mayUseField } from '#common/crm/governance/fieldAccess.ts'
import { PARTICIPANT_ROLES } from '#common/crm/messaging/mail/records.ts'
import { fieldsOf } from '#common/crm/records/fields.ts'
import * as functions from '#common/crm/sales/playbooks/functions.ts'
import { REQUIRED_DEAL_FIELDS } from '#common/crm/sales/playbooks/records.ts'
import { on } from '#server/core/access.ts'
import { fieldHidden, notFound } from '#server/core/errors.ts'
import { type Changing, feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { definition } from '#server/crm/configuration/shared/definition.ts'
import { offerStageEntry } from '#server/crm/configuration/shared/offerStageEntry.ts'
import { findStage } from '#server/crm/configuration/shared/workflows.ts'
import { listOwnFields } from '#server/crm/properties/shared/ownValues.ts'
import { typedValue } from '#server/crm/properties/shared/typedValue.ts'
import { typedShape } from '#server/crm/records/shared/fieldShape.ts'
import { admitMoved } from '#server/crm/sales/playbooks/admitMoved.ts'
import { enterStage } from '#server/crm/sales/playbooks/enterStage.ts'
import { unknownRequirement } from '#server/crm/sales/playbooks/errors.ts'
import { readEntry } from '#server/crm/sales/shared/stageEntry.ts'

/** Whoever writes it asks only for what they see themselves. What stood there already can stay. */
async function checkPlaybook(
  { key, requiredProperties = [] }: SavedDefinition<'CrmStagePlaybook'>,
  c: Changing,
  own?: RecordOf<'CrmStagePlaybook'>,
) {
  if (!own && !(await findStage(c, key ?? null))) throw notFound()
  const before = own?.current?.requiredProperties ?? []
  const added = requiredProperties.filter(name => !before.includes(name))
  if (!added.length) return
  const given = fieldsOf('DEAL').filter(({ name }) => REQUIRED_DEAL_FIELDS.some(each => each === name))
  const ofOthers = (await listOwnFields(c)).filter(
    ({ type, own }) => type !== 'formula' && ['CUSTOMER', 'RECORD'].includes(own!.schema.target),
  )
  const known = new Map([...given, ...ofOthers].map(field => [field.name, field]))
  for (const name of added) {
    const field = known.get(name)
    if (!field) throw unknownRequirement(name)
    if (!mayUseField(c.caller.permissions, field, 'read')) throw fieldHidden()
  }
}

/** What deals have to have before they come into a stage. */
export default feature(functions, f => {
  const playbooks = definition(f, 'CrmStagePlaybook', {
    fields: {
      guidance: z.string().trim().max(4000),
      requiredProperties: z.array(id).max(100),
      participantRoles: z.array(z.enum(PARTICIPANT_ROLES)).max(PARTICIPANT_ROLES.length).optional(),
      requireNextAction: z.boolean(),
      allowManagerException: z.boolean(),
    },
    check: checkPlaybook,
    hasFixedKey: true,
    versions: true,
    hasCurrent: true,
  })
  f.function('configureStagePlaybook', playbooks.saving, playbooks.save)
  offerStageEntry(admitMoved)
  f.record('CrmStageException', {
    fields: {
      record_id: id,
      stage_id: id,
      playbook_id: id,
      version: z.int(),
      reason: z.string().trim().min(1).max(2000),
    },
    parent: { CrmRecord: 'record_id' },
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    isReadWithParent: true,
  })

  const { amount, currency, expected_close } = typedShape(['DEAL'])
  f.function(
    'readStageEntry',
    { input: { record_id: id, stage_id: id }, access: on('CrmRecord', 'record_id', 'VIEW') },
    async ({ record_id, stage_id }, c) => readEntry(await c.asSystem.get('CrmRecord', record_id), stage_id, c),
  )
  f.function(
    'enterStage',
    {
      input: {
        record_id: id,
        stage_id: id,
        amount,
        currency,
        expected_close,
        own: z.record(id, typedValue).optional(),
        exception: z
          .object({ playbook_id: id, version: z.int(), reason: z.string().trim().min(1).max(2000) })
          .optional(),
      },
      access: on('CrmRecord', 'record_id', 'EDIT'),
      once: 'CRM_RECORD',
    },
    enterStage,
  )
})
