import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaBadgeCheck } from '#client/ui/icons/RiridaBadgeCheck.ts'
import { RiridaBan } from '#client/ui/icons/RiridaBan.ts'
import { RiridaBellRing } from '#client/ui/icons/RiridaBellRing.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaFlag } from '#client/ui/icons/RiridaFlag.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaRoute } from '#client/ui/icons/RiridaRoute.ts'
import { RiridaTag } from '#client/ui/icons/RiridaTag.ts'
import { RiridaUndo } from '#client/ui/icons/RiridaUndo.ts'
import { RiridaZap } from '#client/ui/icons/RiridaZap.ts'
import { events, families, steps } from '#common/automations/catalogue/allRules.ts'
import type { RuleIcon } from '#common/automations/catalogue/featureRules.ts'

const drawings: Readonly<Record<RuleIcon, RiridaIcon>> = {
  approved: RiridaBadgeCheck,
  ban: RiridaBan,
  bell: RiridaBellRing,
  calendar: RiridaPlainCalendar,
  chat: RiridaPlainChat,
  check: RiridaCheck,
  clock: RiridaClock,
  flag: RiridaFlag,
  people: RiridaPlainPeople,
  play: RiridaPlay,
  plus: RiridaPlus,
  route: RiridaRoute,
  tag: RiridaTag,
  tasks: RiridaPlainTasks,
  undo: RiridaUndo,
  zap: RiridaZap,
}

const drawn = (entries: Readonly<Record<string, { icon?: RuleIcon }>>) =>
  Object.entries(entries).map(([key, { icon }]) => [key, icon && drawings[icon]] as const)

/** By families, events and steps. What has none of its own takes that of its family. */
export const automationIcons: Readonly<Record<string, RiridaIcon | undefined>> = Object.fromEntries([
  ...drawn(families),
  ...drawn(events),
  ...drawn(steps),
])
