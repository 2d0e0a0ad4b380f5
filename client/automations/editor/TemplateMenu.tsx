import { useText } from '#client/automations/editor/copy.ts'
import { draftOf, newDraft, placeFor } from '#client/automations/editor/ruleDraft.ts'
import { useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaTemplates } from '#client/ui/icons/RiridaTemplates.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { ruleTemplates } from '#common/automations/catalogue/ruleTemplates.ts'

/** Rules that others have thought out. One takes the place of what stands in the editor, but for where it listens and as whom. */
export function TemplateMenu() {
  const t = useText()
  const { language } = useLanguage()
  const { draft, change } = useRuleEditing()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <Button type="button" variant="ghost" size="sm" className="ms-auto">
          <RiridaTemplates size={14} />
          {t('Templates')}
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {ruleTemplates(language).map(({ id, name, rule }) => (
          <DropdownMenuItem
            key={id}
            onSelect={() => {
              const loaded = draftOf(rule, newDraft(false, draft.run_as_user_email))
              change({ ...loaded, name, ...placeFor(loaded.trigger.eventType, draft) })
              toast({ title: t('“{0}” is loaded', name) })
            }}
          >
            {name}
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
