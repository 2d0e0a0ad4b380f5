import { completeAssistantSettings } from '#common/assistant/settings/AssistantSettings.ts'
import type { BriefingItem, DailyBriefing } from '#common/assistant/settings/briefing.ts'
import { addDays } from '#common/core/days.ts'
import type { Language } from '#common/core/text/language.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import { readPreferences } from '#server/assistant/readPreferences.ts'
import { recall } from '#server/assistant/remember.ts'
import { sayTo } from '#server/assistant/sayTo.ts'
import { buildBriefing } from '#server/assistant/settings/buildBriefing.ts'
import { textIn } from '#server/assistant/settings/copy.ts'
import { summarizeBriefing } from '#server/assistant/settings/summarizeBriefing.ts'
import type { Models } from '#server/assistant/shared/models.ts'
import { readAccount, timeZoneOf } from '#server/core/accounts/accounts.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'
import { inNameOf } from '#server/core/reach/inNameOf.ts'
import { localize } from '#server/core/text/defineCopy.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

interface Planned {
  account: string
  workspace: string
  /** An instant, as text. */
  at: string
}
export const deliverBriefing = job<Planned>('deliverBriefing', { mostAtOnce: 3 })

interface Schedule {
  dailyBriefing: boolean
  briefingTime: string
  timeZone: string
}

/** Who changes somebody's preferences waits for others that do. */
export const preferencesOf = (account: string) => `AssistantPreferences of ${account}`

/** The next time at which the clocks of the person show the hour that they have chosen. */
export function nextBriefing({ dailyBriefing, briefingTime, timeZone }: Schedule, now = new Date()) {
  if (!dailyBriefing) return null
  const { day } = clockIn(timeZone, now)
  const today = instantIn(timeZone, day, briefingTime)
  return (today > now ? today : instantIn(timeZone, addDays(day, 1), briefingTime)).toISOString()
}

/** Says the briefing of today to its person, and plans that of tomorrow. */
export const serveBriefing =
  (models: Models) =>
  async ({ account, workspace, at }: Planned, { change }: Working) => {
    const find = async (c: Changing) => {
      await waitForTurn(c.queries, preferencesOf(account)) // two jobs may wait for the same hour
      const [planned] = await c.systemIn(workspace, account).list('AssistantPreferences', { limit: 1 })
      return planned?.next_briefing_at === at ? planned : undefined // it was moved, or turned off
    }
    try {
      const prepared = await change(async c => {
        if (!(await find(c))) return
        const theirs = await inNameOf(c, account, workspace)
        if (!theirs || theirs.caller.isPartner) return {} // for now: the workspace may be suspended
        const settings = await readPreferences(theirs)
        const { language } = settings
        const model = await models.begin(theirs).catch((error: unknown) => {
          if (error instanceof Refusal) return localize(error.message, language)
          throw error
        })
        if (typeof model === 'string') return { refusal: model }
        return {
          model,
          language,
          briefing: await buildBriefing(theirs, { settings, language }),
          memories: await recall(theirs, settings),
        }
      })
      if (!prepared) return
      const summary = prepared.briefing && (await summarizeBriefing(prepared.model, prepared.briefing, prepared))
      await change(async c => {
        const planned = await find(c)
        if (!planned) return
        if (prepared.briefing) {
          const { briefing, language } = prepared
          const message = writeBriefing({ ...briefing, summary }, language)
          const { assistant_session_id } = await sayTo(c, { account, workspace, ...message })
          await c.start(notify, {
            to: [account],
            event: 'reports',
            type: 'DAILY_BRIEFING',
            title: inEachLanguage(language => textIn(language)('Your daily briefing')),
            message: countItems(briefing, language),
            url: `/Home?orlek=${encodeURIComponent(assistant_session_id)}`,
            workspace,
          })
        }
        const timeZone = timeZoneOf(await readAccount(c.queries, account)) || 'UTC'
        // The clock of the database may be a little ahead of this one.
        const after = new Date(Math.max(Date.now(), Date.parse(at)))
        const next = nextBriefing(completeAssistantSettings(planned.settings, timeZone), after)
        const own = c.systemIn(workspace, account)
        await own.update('AssistantPreferences', planned.id, {
          next_briefing_at: next,
          last_error: prepared.refusal ?? null,
        })
        await planBriefing(c, { account, workspace, at: next })
      })
    } catch (error) {
      await change(async c => {
        const planned = await find(c)
        const last_error = 'The briefing could not be prepared. Orlek tries again soon.'
        if (planned) await c.systemIn(workspace, account).update('AssistantPreferences', planned.id, { last_error })
      })
      throw error
    }
  }

export const planBriefing = async (c: Changing, { at, ...whose }: Omit<Planned, 'at'> & { at: string | null }) =>
  at && c.start(deliverBriefing, { ...whose, at }, { after: new Date(at) })

/** So many cards still leave the text in view. */
const MOST_CARDS = 8

const filled = ({ sections }: DailyBriefing) => sections.filter(({ items }) => items.length)

/** "Meetings today: 2 · Overdue tasks: 1" */
function countItems(briefing: DailyBriefing, language: Language) {
  const t = textIn(language)
  const counts = filled(briefing).map(({ title, count }) => t('{0}: {1}', title, count))
  return counts.join(' · ') || t('Nothing is waiting for you today.')
}

/** The briefing as a message: the first tasks and meetings as cards that open them, and the rest as text. */
function writeBriefing(briefing: DailyBriefing, language: Language) {
  const linked = filled(briefing).flatMap(({ title: section, items }) =>
    items.flatMap(item => (item.type ? { section, item } : [])),
  )
  const cards = linked.slice(0, MOST_CARDS)
  const isCard = (item: BriefingItem) => cards.some(card => card.item === item)
  const lists = filled(briefing).flatMap(({ title, items }) => {
    const rest = items.filter(item => !isCard(item))
    const lines = rest.map(({ title, detail }) => `• ${[title, detail].filter(Boolean).join(' · ')}`)
    return lines.length ? [title, ...lines].join('\n') : []
  })
  return {
    text: [briefing.title, briefing.summary, countItems(briefing, language), ...lists].filter(Boolean).join('\n\n'),
    evidence: cards.map(({ section, item: { id, type, title, detail } }) => ({
      id,
      type: type!.toLowerCase(),
      label: title,
      excerpt: [section, detail].filter(Boolean).join(' · '),
      recordId: id,
    })),
  }
}
