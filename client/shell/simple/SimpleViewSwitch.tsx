import { Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useSimpleView } from '#client/dashboards/shared/simpleView.ts'
import { useText } from '#client/shell/simple/copy.ts'
import { useIntroduction } from '#client/shell/simple/useIntroduction.ts'
import { preloadView, useViewSwitch } from '#client/shell/simple/useViewSwitch.ts'
import { Switch } from '#client/ui/kit/Switch.tsx'

const SwitchHint = lazyPage(() => import('#client/shell/simple/SwitchHint.tsx'), 'SwitchHint')

/** Says which view this is, and leads to the other. */
export default function SimpleViewSwitch() {
  const t = useText()
  const { available, isSimple, busy, turn } = useViewSwitch()
  const { showSwitchHint } = useSimpleView()
  useIntroduction()
  if (!available) return null
  const prepare = () => void preloadView(!isSimple).catch(() => {}) // it says what is wrong when they go there
  const control = (
    <label
      className="rd-os-view"
      data-tooltip={isSimple ? t('Switch to the advanced view') : t('Switch to the simple view')}
      onPointerEnter={prepare}
    >
      <span aria-hidden>{t('Advanced')}</span>
      <Switch
        aria-label={t('Advanced')}
        aria-busy={busy}
        checked={!isSimple}
        disabled={busy}
        onFocus={prepare}
        onCheckedChange={isAdvanced => void turn(!isAdvanced)}
      />
      <output className="sr-only">{busy && t('Switching the view')}</output>
    </label>
  )
  if (!showSwitchHint) return control
  return (
    <Suspense fallback={control}>
      <SwitchHint>{control}</SwitchHint>
    </Suspense>
  )
}
