import '#server/crm/starters/copy.ts'
import { z } from 'zod'
import { languages } from '#common/core/text/language.ts'
import * as functions from '#common/crm/starters/functions.ts'
import { STARTER_COMPONENTS, STARTER_PACKS } from '#common/crm/starters/starterPacks.ts'
import { feature } from '#server/core/feature.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'
import { installStarter, previewStarter } from '#server/crm/starters/installStarter.ts'

const pack = z.enum(STARTER_PACKS)
const choice = {
  pack,
  components: z.array(z.enum(STARTER_COMPONENTS)).min(1).max(STARTER_COMPONENTS.length),
  language: z.enum(languages),
}
/** A preview does all of the work: nobody keeps others waiting with many at once. */
const inLine = fewOfEach(3, 1)

/** With what a trade begins in the CRM. */
export default feature(functions, f => {
  f.record('CrmStarter', {
    fields: { pack, version: z.int(), made: z.record(z.string(), z.string()) },
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
  })
  f.function('previewStarter', { input: choice, access: configuresCrm }, (input, c) =>
    inLine(c.caller.account, () => previewStarter(input, c)),
  )
  f.function(
    'installStarter',
    { input: { ...choice, previewDigest: z.string().max(100) }, access: configuresCrm, once: 'INDUSTRY_STARTER' },
    installStarter,
  )
})
