import { z } from 'zod'
import { languages } from '#common/core/text/language.ts'
import { ASSISTANCE_KINDS, ASSISTANCE_SOURCES } from '#common/crm/assistance/assistance.ts'
import * as functions from '#common/crm/assistance/functions.ts'
import { type Access, may, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { openAssistance } from '#server/crm/assistance/askAssistance.ts'
import { readSources } from '#server/crm/assistance/readSources.ts'

/** A model helps with a record, for those who may take data out of the workspace: that is what happens. */
export default feature(functions, f => {
  const input = {
    record_id: id,
    sources: z.array(z.enum(ASSISTANCE_SOURCES)).min(1).max(ASSISTANCE_SOURCES.length),
  }
  const access: Access<{ record_id: string }> = [may('data.export'), on('CrmRecord', 'record_id', 'VIEW')]
  const { ASSISTANT_URL, ASSISTANT_REGION: region } = f.settings
  const service = ASSISTANT_URL && new URL(ASSISTANT_URL).host
  f.function('reviewAssistance', { input, access }, async (asked, c) => ({
    ...(await readSources(asked, c)),
    service,
    region,
  }))
  f.function(
    'askAssistance',
    {
      input: {
        ...input,
        kind: z.enum(ASSISTANCE_KINDS),
        reviewHash: z.string().max(100),
        language: z.enum(languages),
      },
      access,
    },
    openAssistance(f.settings),
  )
})
