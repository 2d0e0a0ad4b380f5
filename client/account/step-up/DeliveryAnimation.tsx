import './DeliveryAnimation.css'
import type { CSSProperties } from 'react'
import { RiridaMessageSending } from '#client/ui/icons/RiridaMessageSending.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { CheckGlyph, CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import type { CodeChannel } from '#common/account/codes.ts'

const DELIVERY_CHIP_COUNT = 3
const steps = Array.from({ length: DELIVERY_CHIP_COUNT }, (_, index) => ({
  key: index,
  style: { '--rd-delivery-i': index } as CSSProperties,
}))

interface DeliveryAnimationProps {
  channel?: CodeChannel
  state?: 'sending' | 'sent' | 'failed'
  className?: string
}

/** A message on its way: decoration beside the words that say the same. */
export function DeliveryAnimation({ channel = 'email', state = 'sending', className }: DeliveryAnimationProps) {
  const badge = <span className="rd-delivery__badge">{state === 'failed' ? <CloseGlyph /> : <CheckGlyph />}</span>
  return (
    <span aria-hidden className={classNames('rd-delivery', className)} data-channel={channel} data-state={state}>
      {channel === 'sms' ? (
        <>
          <span className="rd-delivery__node">
            <RiridaMessageSending size={14} />
          </span>
          <span className="rd-delivery__lane">
            {steps.map(({ key, style }) => (
              <span key={key} className="rd-delivery__chip" style={style}>
                <i />
              </span>
            ))}
          </span>
          <span className="rd-delivery__phone">
            <span className="rd-delivery__screen">
              {steps.map(({ key, style }) => (
                <i key={key} style={style} />
              ))}
            </span>
            <span className="rd-delivery__received">
              <CheckGlyph />
            </span>
            {badge}
          </span>
        </>
      ) : (
        <span className="rd-delivery__inbox">
          <span className="rd-delivery__tray rd-delivery__tray--back" />
          <span className="rd-delivery__envelope">
            <i className="rd-delivery__seal" />
          </span>
          <span className="rd-delivery__tray rd-delivery__tray--front" />
          {badge}
        </span>
      )}
    </span>
  )
}
