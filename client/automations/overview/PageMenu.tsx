/*
 * Builds the page's overflow menu, whose entries depend on whether there are rules and on what the
 * user may manage. Starting a selection happens through the page context, while packs, import and
 * audits open through their own functions. Those that can change rules are given `reload`, so the
 * page behind them catches up afterwards.
 */
import { Link } from 'react-router'
import { useAutomationsPage } from '#client/automations/overview/AutomationsContext.ts'
import { useText } from '#client/automations/overview/copy.ts'
import { openAudits, openPacks, openRuleImport } from '#client/automations/packs/openPacks.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/**
 * Both lists are passed on to the packs view; the number of rules also decides which entries
 * appear.
 */
interface PageMenuProps {
  rules: readonly AutomationRuleItem[]
  packs: readonly RecordOf<'AutomationPack'>[]
}

/** What concerns all rules of the workspace. */
export function PageMenu({ rules, packs }: PageMenuProps) {
  const t = useText()
  // `choose` may be missing, hence the optional call below. Calling it with an empty set starts a
  // selection with nothing in it, which differs from undefined, the value that ends one.
  const { governance, reload, choose } = useAutomationsPage()
  // Guards import, connections and audits. Packs are offered to everybody, and the flag is handed
  // along so that the view itself can tell who may manage. The link to connections needs an empty
  // list of rules as well.
  const mayManage = governance.canManageWorkspaceRules
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('More')}>
          <RiridaMore size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {rules.length > 0 && (
          <DropdownMenuItem onSelect={() => choose?.(new Set())}>{t('Select automations')}</DropdownMenuItem>
        )}
        <DropdownMenuItem onSelect={() => openPacks({ rules, packs, mayManage, onChange: reload })}>
          {t('Automation packs')}
        </DropdownMenuItem>
        {mayManage && (
          <>
            <DropdownMenuItem onSelect={() => openRuleImport({ onDone: reload })}>
              {t('Import automations')}
            </DropdownMenuItem>
            {!rules.length && (
              <DropdownMenuItem asChild>
                <Link to="?tab=connections">{t('Connections')}</Link>
              </DropdownMenuItem>
            )}
            <DropdownMenuSeparator />
            <DropdownMenuItem onSelect={() => openAudits()}>{t('Audit history')}</DropdownMenuItem>
          </>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
