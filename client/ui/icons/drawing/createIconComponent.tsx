import { createElement, type FunctionComponent, type SVGProps } from 'react'
import { brushStrokePath } from '#client/ui/icons/drawing/brush.ts'
import type { Drawing } from '#client/ui/icons/drawing/nodes.ts'

export interface IconProps extends SVGProps<SVGSVGElement> {
  /** Width and height in pixels, 24 unless said otherwise. */
  size?: number | string
  /** Keeps lines equally wide on the screen whatever the size. */
  absoluteStrokeWidth?: boolean
  /** Says what the icon means. An icon without a title or label is decoration, and screen readers pass over it. */
  title?: string
}

export type RiridaIcon = FunctionComponent<IconProps>

/** `draw` is called when the icon first shows: most are only loaded along with others. */
export function createIconComponent(name: string, draw: () => Drawing): RiridaIcon {
  let drawing: Drawing | undefined
  function Icon({
    size = 24,
    color = 'currentColor',
    strokeWidth = 2,
    absoluteStrokeWidth = false,
    className = '',
    title,
    children,
    ...others
  }: IconProps) {
    drawing ??= draw()
    const label = others['aria-label'] ?? title
    const isHidden = others['aria-hidden'] ?? !(label || others['aria-labelledby'])
    const pixels = Number(size)
    const width = absoluteStrokeWidth && pixels > 0 ? (Number(strokeWidth) * 24) / pixels : Number(strokeWidth)
    return (
      <svg
        xmlns="http://www.w3.org/2000/svg"
        viewBox="0 0 24 24"
        width={size}
        height={size}
        fill="none"
        stroke={color}
        strokeWidth={width}
        strokeLinecap="round"
        strokeLinejoin="round"
        color={color}
        focusable="false"
        role={isHidden === true || isHidden === 'true' ? undefined : 'img'}
        aria-label={label}
        aria-hidden={isHidden || undefined}
        {...others}
        className={`ririda-icon ririda-icon-${name} ${className}`.trim()}
        data-ririda-icon={name}
      >
        {title && <title>{title}</title>}
        {drawing.map(([kind, attributes, brush], at) =>
          createElement(kind, {
            key: at,
            ...attributes,
            ...(attributes.strokeWidth && { strokeWidth: (attributes.strokeWidth * width) / 2 }),
            ...(brush && width !== 2 && { d: brushStrokePath(brush.points, width) }),
          }),
        )}
        {children}
      </svg>
    )
  }
  Icon.displayName = `Ririda${name[0]!.toUpperCase()}${name.slice(1)}Icon`
  return Icon
}
