/*
 * Draws a fieldset of labelled switches for each permission group, in the current language. It
 * holds no state: what a switch shows and does comes from `switchOf`, which is asked several times
 * per permission in one render, so it has to be cheap, free of side effects and consistent in its
 * answers.
 */
import '#client/ui/kit/Field.css'
import { type ComponentProps, Fragment } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { useText } from '#client/ui/people/copy.ts'
import type { PermissionGroup } from '#common/access/permissionCatalogue.ts'
import { MANAGING } from '#common/access/standing.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

interface PermissionSwitchesProps {
  groups: readonly PermissionGroup[]
  /** How the switch of a permission stands, and what it does. */
  switchOf: (permission: { key: string }) => ComponentProps<typeof Switch>
}

/** Permissions in their groups, each with a switch. */
export function PermissionSwitches({ groups, switchOf }: PermissionSwitchesProps) {
  const t = useText()
  const { language } = useLanguage()
  // Shut means off and not to be turned on. A switch that is disabled but on does not count.
  const isShut = (permission: { key: string }) => {
    const { checked, disabled } = switchOf(permission)
    return disabled && !checked
  }
  // The group label serves as React key, so no two groups may share one. The hint under a managing
  // permission shows just while its switch is on.
  const fieldsets = groups.map(({ label, labelFa, labelTr, items }) => (
    <fieldset key={label} className="mt-md">
      <legend className="rd-label">{pickLanguageText(language, label, labelFa, labelTr)}</legend>
      {items.map(permission => (
        <Fragment key={permission.key}>
          <label className="flex min-h-row items-center justify-between gap-md">
            {pickLanguageText(language, permission.label, permission.labelFa, permission.labelTr)}
            <Switch {...switchOf(permission)} />
          </label>
          {MANAGING.includes(permission.key) && switchOf(permission).checked && (
            <p className="rd-hint">
              {t('Whoever has this also manages all that is open to members, and the CRM if they use it.')}
            </p>
          )}
        </Fragment>
      ))}
    </fieldset>
  ))
  // One shut switch in any group brings up the hint, once for the whole set.
  return (
    <>
      {groups.some(({ items }) => items.some(isShut)) && (
        <p className="rd-hint">{t('What stays off here needs a role for members.')}</p>
      )}
      {fieldsets}
    </>
  )
}
