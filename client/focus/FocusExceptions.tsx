import { useState } from 'react'
import { useText } from '#client/focus/copy.ts'
import { FocusExceptionPicker } from '#client/focus/FocusExceptionPicker.tsx'
import { kindNames } from '#client/focus/kindNames.ts'
import { useExceptionNames, useExceptionsHere } from '#client/focus/useExceptionNames.ts'
import { ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import type { FocusExceptionKind, FocusRules } from '#common/focus/focusRules.ts'

const SHOWN = 3

interface FocusExceptionsProps {
  rules: FocusRules
  onChange: (rules: FocusRules) => void
}

/** What still comes through, by kind. Each opens in its place. */
export function FocusExceptions({ rules, onChange }: FocusExceptionsProps) {
  const t = useText()
  const [open, setOpen] = useState<FocusExceptionKind>()
  const { of } = useExceptionsHere(rules)
  const nameOf = useExceptionNames(rules)
  if (open)
    return <FocusExceptionPicker kind={open} rules={rules} onChange={onChange} onClose={() => setOpen(undefined)} />
  return (
    <ul className="-mx-sm flex flex-col pt-sm">
      {(Object.keys(kindNames) as FocusExceptionKind[]).map(kind => {
        const ids = of(kind)
        const names = ids.slice(0, SHOWN).map(id => nameOf(kind, id) ?? t('No longer available'))
        const rest = ids.length - names.length
        return (
          <li key={kind}>
            <button type="button" className="rd-menu-item w-full" onClick={() => setOpen(kind)}>
              <span className="w-[120px] flex-none text-start">{t(kindNames[kind])}</span>
              <span className="min-w-0 flex-1 truncate text-start text-muted">
                {names.map((name, at) => (
                  <span key={ids[at]}>
                    {at > 0 && ' · '}
                    <bdi>{name}</bdi>
                  </span>
                ))}
                {rest > 0 && ` · ${t('{0} more', rest)}`}
                {!ids.length && t(kind === 'people' ? 'Nobody' : 'None')}
              </span>
              <ChevronRightGlyph className="rtl:-scale-x-100" />
            </button>
          </li>
        )
      })}
    </ul>
  )
}
