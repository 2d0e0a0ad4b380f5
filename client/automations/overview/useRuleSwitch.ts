import { useText } from '#client/automations/overview/copy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { endsWhenOff } from '#common/automations/catalogue/events.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'

type Rules = readonly AutomationRuleItem[]

/** How rules are switched on and off: most hold what waits in them meanwhile, while those about customers end it. */
export function useRuleSwitch() {
  const t = useText()
  const { language } = useLanguage()
  const { confirm } = useAppDialogs()

  /** What the button says that does it. */
  function switchLabel(rules: Rules, isOn: boolean) {
    if (isOn && rules.length > 0 && rules.every(({ is_active, draft_json }) => !is_active && draft_json))
      return t('Publish draft')
    const isEnding = rules.length > 0 && rules.every(({ event }) => endsWhenOff(event))
    return isOn ? (isEnding ? t('Enable') : t('Resume')) : isEnding ? t('Disable') : t('Pause')
  }
  function warningOf({ draft_json, event }: AutomationRuleItem, isOn: boolean) {
    if (isOn && draft_json)
      return t(
        'Publish the reviewed draft for new events. Existing runs keep their original version; previously stopped paths are not revived.',
      )
    if (!endsWhenOff(event)) return
    return isOn
      ? t('Only new events will run. Previously scheduled actions are not revived.')
      : t('Scheduled actions will be canceled. Previously created Tasks remain.')
  }
  /** Asks first where more follows than that they rest, or go on. */
  async function confirmSwitch(rules: Rules, isOn: boolean) {
    const warned = rules.filter(rule => rule.is_active !== isOn && warningOf(rule, isOn))
    const warnings = new Set(warned.map(rule => warningOf(rule, isOn)))
    if (!warnings.size) return true
    return confirm({
      title: t('Change workflow activation'),
      emphasis: new Intl.ListFormat(language).format(warned.map(({ name }) => name)),
      description: [...warnings].join(' '),
      confirmLabel: switchLabel(rules, isOn),
      cancelLabel: t('Cancel'),
    })
  }
  return { switchLabel, confirmSwitch }
}
