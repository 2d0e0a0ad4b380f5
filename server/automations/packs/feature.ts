import { z } from 'zod'
import * as functions from '#common/automations/packs/functions.ts'
import { languages } from '#common/core/text/language.ts'
import {
  createPack,
  deleteAll,
  duplicateAll,
  importPack,
  importRules,
  readRules,
  switchAll,
  versionPack,
} from '#server/automations/packs/changeRules.ts'
import { readPatterns } from '#server/automations/packs/readPatterns.ts'
import { toDocument } from '#server/automations/packs/ruleDocuments.ts'
import { may, member } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'

const rule_ids = z.array(id).min(1).max(1_000)
const manager = may('automations.manage')
const written = {
  name: z.string().trim().min(1).max(200),
  description: z.string().trim().max(2_000),
  team: z.string().trim().max(100),
  rule_ids,
}

export default feature(functions, f => {
  f.record('AutomationPack', {
    fields: { ...written, rules: z.array(z.looseObject({})).min(1) as never, version_number: z.int().min(1) },
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
  })
  f.function('switchAutomationRules', { input: { rule_ids, is_active: z.boolean() }, access: member }, switchAll)
  f.function('duplicateAutomationRules', { input: { rule_ids }, access: member, once: 'AUTOMATION_RULE' }, duplicateAll)
  f.function('deleteAutomationRules', { input: { rule_ids }, access: member }, deleteAll)
  f.function('exportAutomationRules', { input: { rule_ids }, access: member }, async ({ rule_ids }, c) => ({
    export: toDocument(await readRules(c, rule_ids)),
  }))
  f.function(
    'importAutomationRules',
    { input: { import_json: z.string().max(900_000) }, access: manager, once: 'AUTOMATION_RULE' },
    importRules,
  )
  f.function('createAutomationPack', { input: written, access: manager, once: 'AUTOMATION_RULE' }, createPack)
  f.function(
    'importAutomationPack',
    { input: { pack_id: id, language: z.enum(languages) }, access: manager, once: 'AUTOMATION_RULE' },
    importPack,
  )
  f.function('versionAutomationPack', { input: { pack_id: id }, access: manager }, versionPack)
  f.function('deleteAutomationPack', { input: { pack_id: id }, access: manager }, async ({ pack_id }, c) => {
    await c.asSystem.remove('AutomationPack', pack_id)
    return { deleted: true }
  })
  f.function('readAutomationPatterns', { input: {}, access: manager }, (_, c) => readPatterns(c))
})
