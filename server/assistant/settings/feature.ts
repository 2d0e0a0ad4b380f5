import { z } from 'zod'
import { ACTION_CATEGORIES } from '#common/assistant/actionCategories.ts'
import * as functions from '#common/assistant/settings/functions.ts'
import { languages } from '#common/core/text/language.ts'
import { offerQuestions } from '#server/assistant/offerQuestions.ts'
import { readPreferences } from '#server/assistant/readPreferences.ts'
import { recall } from '#server/assistant/remember.ts'
import { buildBriefing } from '#server/assistant/settings/buildBriefing.ts'
import { deliverBriefing, serveBriefing } from '#server/assistant/settings/deliverBriefing.ts'
import {
  listPreparable,
  readMeetingPreparation,
  saveMeetingPreparation,
} from '#server/assistant/settings/preparations.ts'
import { savePreferences } from '#server/assistant/settings/savePreferences.ts'
import { summarizeBriefing } from '#server/assistant/settings/summarizeBriefing.ts'
import { forPreview } from '#server/assistant/shared/forPreview.ts'
import { openModels } from '#server/assistant/shared/models.ts'
import { member, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { dayTime, id, timeZone } from '#server/core/inputs.ts'
import { tryAgainLater } from '#server/core/jobs/tryAgainLater.ts'

const text = z.string().max(500)
const instant = z.iso.datetime().nullish()
const yes = z.boolean().optional()
const ids = z
  .array(id)
  .max(2000)
  .transform(list => [...new Set(list)])
  .optional()
const settings = z.object({
  dailyBriefing: yes,
  briefingTime: dayTime.optional(),
  timeZone: timeZone.optional(),
  language: z.enum(languages).optional(),
  scopeMode: z.enum(['all', 'selected']).optional(),
  spaceIds: ids,
  channelIds: ids,
  includeUnscoped: yes,
  crossWorkspace: yes,
  memoryEnabled: yes,
  learnMemory: yes,
  shareBriefing: yes,
  confirmationMode: z.enum(['review', 'click_only']).optional(),
  blockedActions: z.array(z.enum(ACTION_CATEGORIES)).max(ACTION_CATEGORIES.length).optional(),
})

/** What people let the assistant do, what it keeps in mind of them, and what it prepares for them. */
export default feature(functions, f => {
  f.record('AssistantPreferences', {
    home: 'person',
    fields: { settings, limited_since: instant, next_briefing_at: instant, last_error: text.nullish() },
    write: 'SYSTEM',
    skipsTrash: true,
  })
  f.record('AssistantMemory', {
    home: 'account',
    fields: {
      content: z.string().trim().min(1).max(1000),
      category: z.string().trim().min(1).max(100),
      source_workspace_id: id.nullish(),
      source_workspace_name: text.nullish(),
    },
    skipsTrash: true,
  })
  f.record('MeetingPreparation', {
    home: 'account',
    parent: 'Meeting',
    fields: {
      meeting_id: id,
      private_instructions: z.string().max(20_000),
      private_notes: z.string().max(40_000),
      approved_briefing: z.string().max(20_000),
      brief: z.string().max(20_000),
      generated_notes: z.string().max(40_000),
    },
    write: 'SYSTEM',
    skipsTrash: true,
  })

  const preview = forPreview(f.settings)
  const here = { workspace_id: id }
  f.function('updateAssistantPreferences', { input: { ...here, settings }, access: preview(member) }, savePreferences)
  f.function('assistantScopeOptions', { input: here, access: preview(member) }, async (_, c) => {
    const [spaces, channels] = await Promise.all([
      c.withPartners.list('Space', { sort: 'name' }),
      c.withPartners.list('ChatChannel', { sort: 'name' }),
    ])
    const named = (places: { id: string; name?: string }[]) =>
      places.flatMap(({ id, name }) => (name ? { id, name } : []))
    return { spaces: named(spaces), channels: named(channels.filter(({ type }) => type !== 'DM')) }
  })
  const language = z.enum(languages)
  const models = openModels(f.settings)
  offerQuestions(models)
  f.function('dailyBriefing', { input: { ...here, language }, access: preview(member) }, async ({ language }, c) => {
    const model = await models.begin(c)
    const settings = await readPreferences(c)
    const briefing = await buildBriefing(c, { settings, language })
    const summary = await summarizeBriefing(model, briefing, { language, memories: await recall(c, settings) })
    return { ...briefing, summary }
  })
  f.job(deliverBriefing, serveBriefing(models), tryAgainLater(deliverBriefing))

  const onMeeting = { input: { ...here, meeting_id: id }, access: preview(on('Meeting', 'meeting_id', 'VIEW')) }
  f.function('preparationMeetings', { input: here, access: preview(member) }, listPreparable)
  f.function('meetingPreparation', onMeeting, readMeetingPreparation)
  f.function(
    'updateMeetingPreparation',
    {
      ...onMeeting,
      input: {
        ...onMeeting.input,
        action: z.enum(['save_private', 'generate', 'approve_brief']),
        privateInstructions: z.string().max(20_000).optional(),
        privateNotes: z.string().max(40_000).optional(),
        brief: z.string().max(20_000).optional(),
        confirm: yes,
        language: language.optional(),
      },
    },
    (input, c) => saveMeetingPreparation(input, c, models),
  )
})
