/*
 * Offers a short list of ready-made rules as sentences, each a button that opens the rule editor
 * already filled in. The templates come from the shared catalogue in the user's language. Pressing
 * one hands its name and rule to the editor as a starting point, and saving there reloads the
 * page's data, so that the new rule can appear.
 */
import { useAutomationsPage } from '#client/automations/overview/AutomationsContext.ts'
import { useText } from '#client/automations/overview/copy.ts'
import { automationIcons } from '#client/automations/shared/automationIcons.ts'
import { openRuleEditor } from '#client/automations/shared/openRuleEditor.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaZap } from '#client/ui/icons/RiridaZap.ts'
import { ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import { ruleTemplates } from '#common/automations/catalogue/ruleTemplates.ts'

/**
 * An upper limit: the first six templates in catalogue order are shown, or fewer if the catalogue
 * has fewer.
 */
const IDEAS = 6

/** Stands in for the rules while there are none: sentences to begin with. */
export function FirstRule() {
  const t = useText()
  const { language } = useLanguage()
  const { workspaceId, governance, reload } = useAutomationsPage()
  return (
    <section className="automation-ideas">
      <h2>{t('What should happen by itself?')}</h2>
      <p className="text-muted">{t('Pick a sentence and change its words. Nothing happens until you save it.')}</p>
      <ul>
        {ruleTemplates(language)
          .slice(0, IDEAS)
          .map(({ id, name, when, then, rule }) => {
            // Icons are looked up by the event that triggers the template; an event type without
            // an icon of its own gets `RiridaZap`.
            const Icon = automationIcons[rule.trigger_json.eventType] ?? RiridaZap
            return (
              <li key={id}>
                <button
                  type="button"
                  onClick={() =>
                    openRuleEditor({ workspaceId, governance, start: { name, ...rule }, onSave: () => reload() })
                  }
                >
                  <Icon size={18} aria-hidden />
                  <span>{t('{0}, {1}', when, then)}</span>
                  <ChevronRightGlyph aria-hidden className="rtl:-scale-x-100" />
                </button>
              </li>
            )
          })}
      </ul>
    </section>
  )
}
