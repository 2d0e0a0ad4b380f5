/*
 * Gives the words for the codes that routing works with: the kinds of assignment, the reasons and
 * the availabilities, along with a function that writes skills as one text.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/sales/routing/copy.ts'
import type { AgentAvailability, RouteMode, RouteReason } from '#common/crm/sales/routing/records.ts'

/** What people read for why somebody gets a ticket, and why others do not. */
export function useRouteWords() {
  const t = useText()
  const { language } = useLanguage()
  // Record asks for a text for each code of the type, here and in the two lists below, so a code
  // added to the type does not compile until it has words.
  const modes: Record<RouteMode, string> = {
    ASSIGN: t('Assignment'),
    HANDOFF: t('Handoff'),
    ESCALATE: t('Escalation'),
  }
  const reasons: Record<RouteReason, string> = {
    CURRENT_CRM_UNAVAILABLE: t('Current CRM access unavailable'),
    SKILLS: t('Required skills missing'),
    OFFLINE: t('Current presence not confirmed'),
    STALE_AVAILABILITY: t('Availability is missing or stale'),
    UNAVAILABLE: t('Declared unavailable'),
    CAPACITY: t('At capacity'),
    CURRENT_OWNER: t('Current owner'),
    ESCALATION: t('Escalation role required'),
  }
  const availabilities: Record<AgentAvailability, string> = {
    AVAILABLE: t('Available'),
    LIMITED: t('Limited'),
    UNAVAILABLE: t('Unavailable'),
    UNKNOWN: t('Unknown'),
  }
  // Persian puts its own comma between skills, and toSkills splits at both kinds. Without skills
  // the text is a dash, so the place does not look empty.
  const between = language === 'fa' ? '، ' : ', '
  return { modes, reasons, availabilities, skillsOf: (skills: readonly string[]) => skills.join(between) || '—' }
}
