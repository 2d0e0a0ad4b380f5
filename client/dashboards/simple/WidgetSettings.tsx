/*
 * Shows the dialog in which one widget of a page gets its own settings, its size and its place.
 * The component keeps no draft: a change goes to the parent through `onChange`, as a function from
 * the present list to the next, and the `widgets` that come back decide what the fields show. Held
 * here is just whether the last change of the widget's own settings was refused as a double. The
 * form for a kind of widget is found by its file name and loaded late.
 */
import { type ComponentType, useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText as useBoardText } from '#client/dashboards/board/copy.ts'
import { HEIGHTS, PHONE_WIDTHS, WIDTHS } from '#client/dashboards/board/useSizeNames.ts'
import { shownWidgets, useWidgetHeads } from '#client/dashboards/board/widgetKinds.ts'
import { useText } from '#client/dashboards/simple/copy.ts'
import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import type { WidgetSettingsProps } from '#client/ui/widgets/WidgetSettingsProps.ts'
import {
  effectiveWidgetSize,
  kindOfWidget,
  moveWidget,
  resizeWidget,
  type SimpleWidgetItem,
} from '#common/dashboards/simple/widgets.ts'
import { isSameDashboardPin } from '#common/dashboards/simpleHome.ts'

/**
 * Without `eager`, the glob gives a loader for each file instead of the module itself. The pattern
 * starts at `client`, so a settings file may lie in any folder beneath it. A file called
 * `clock.widgetSettings.tsx` would serve the kind `clock`, by its default export. Of two files
 * with the same name, the later one would win in the map.
 */
const files = import.meta.glob<{ default: ComponentType<WidgetSettingsProps> }>('../../**/*.widgetSettings.tsx')

/** What people set for each kind, by the names of the files. */
const settings = new Map(
  Object.entries(files).map(([file, load]) => [
    /\b(\w+)\.widgetSettings\.tsx$/.exec(file)![1]!,
    createLateModule(load),
  ]),
)
/**
 * Takes the place of the hook for a kind that has no settings file: `Settings` is then undefined,
 * and `OwnSettings` renders nothing.
 */
const useNothing = () => undefined

function OwnSettings(props: WidgetSettingsProps) {
  // The hook is chosen by the kind, and React counts on the same hooks at every render. So the
  // kind has to stay the same as long as this is mounted.
  const useSettings = settings.get(kindOfWidget(props.widget)) ?? useNothing
  const Settings = useSettings()?.default
  return Settings && <Settings {...props} />
}

interface Props {
  /**
   * Has to be the id of one of `widgets` as long as the dialog is open: the lookup below has no
   * answer for a missing one.
   */
  id: string
  /** All on the page. */
  widgets: SimpleWidgetItem[]
  onChange: (change: (now: SimpleWidgetItem[]) => SimpleWidgetItem[]) => void
  /**
   * The dialog is rendered with `open` fixed, so it goes away only when the parent stops rendering
   * it.
   */
  onClose: () => void
}

/** The settings of a widget. What changes here shows on the page behind at once. */
export function WidgetSettings({ id, widgets, onChange, onClose }: Props) {
  const t = useText()
  const nameSize = useBoardText()
  const isPhone = usePhoneLayout()
  const access = useWorkspaceAccess()
  const headOf = useWidgetHeads()
  const [isDouble, setIsDouble] = useState(false)
  const widget = widgets.find(each => each.id === id)!
  const size = effectiveWidgetSize(widget, isPhone)
  // Places are counted among the shown widgets, so that a step never names a hidden neighbour. If
  // b of a, b, c is hidden, c is at 1, and Earlier passes on the id of a.
  const shown = shownWidgets(widgets, access)
  const at = shown.findIndex(each => each.id === id)

  // Maps over `now`, not over the `widgets` of this render, so that changes made to other widgets
  // in the meantime are kept.
  const replace = (next: SimpleWidgetItem) => onChange(now => now.map(each => (each.id === id ? next : each)))
  // A field changes one measure, and the other comes from the size in effect: width 3 on a widget
  // of 2 by 1 gives 3 by 1.
  const resize = (change: object) => replace(resizeWidget(widget, { ...size, ...change }, isPhone))
  const moveTo = (neighbour: number) => onChange(now => moveWidget(now, id, shown[neighbour]!.id))
  function change(change: Partial<SimpleWidgetItem>) {
    const next = { ...widget, ...change }
    // The widget itself is left out, or a change that keeps the pin the same would count as its
    // own double. A double is not passed on: the page stays as it was and the notice shows until a
    // later change fits.
    const isDouble = widgets.some(other => other.id !== id && isSameDashboardPin(other, next))
    setIsDouble(isDouble)
    if (!isDouble) replace(next)
  }

  // The value of a choice is its position counted from 1: the third name has the value '3', which
  // comes back as the number 3. The order of the names therefore decides which size each one sets.
  const options = (names: readonly Parameters<typeof nameSize>[0][]) =>
    names.map((name, index) => [String(index + 1), nameSize(name)] as const)
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>
            <bdi>{headOf(widget).title}</bdi>
          </DialogTitle>
        </DialogHeader>
        <div className="mt-lg flex flex-col gap-lg">
          <OwnSettings widget={widget} onChange={change} />
          {isDouble && <Notice tone="danger">{t('This already stands on the page.')}</Notice>}
          <div className="grid grid-cols-2 gap-md">
            <ChoiceField
              label={t('Width')}
              value={String(size.width)}
              onChange={width => resize({ width: Number(width) })}
              options={options(isPhone ? PHONE_WIDTHS : WIDTHS)}
            />
            <ChoiceField
              label={t('Height')}
              value={String(size.height)}
              onChange={height => resize({ height: Number(height) })}
              options={options(HEIGHTS)}
            />
          </div>
        </div>
        <DialogFooter>
          <Button variant="ghost" disabled={at <= 0} onClick={() => moveTo(at - 1)}>
            {t('Earlier')}
          </Button>
          <Button variant="ghost" className="me-auto" disabled={at === shown.length - 1} onClick={() => moveTo(at + 1)}>
            {t('Later')}
          </Button>
          <Button onClick={onClose}>{t('Done')}</Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
