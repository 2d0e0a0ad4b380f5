import { CodeEntry, type CodeEntryProps } from '#client/account/step-up/CodeEntry.tsx'
import { OtpDeliveryPicker, type SendCode } from '#client/account/step-up/OtpDeliveryPicker.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import type { CodeChallenge } from '#common/account/codes.ts'

interface CodeFormProps extends Omit<CodeEntryProps, 'challenge' | 'delivery' | 'isExpired'> {
  /** Nothing while it is still on its way. */
  challenge?: CodeChallenge
  onChange: (challenge: CodeChallenge) => void
  sendCode: SendCode
}

/** Has a code sent to where the person chooses, and takes it in. */
export const CodeForm = ({ challenge, onChange, sendCode, ...props }: CodeFormProps) => (
  <CodeEntry
    challenge={challenge}
    delivery={
      challenge ? (
        <OtpDeliveryPicker challenge={challenge} onChange={onChange} sendCode={sendCode} />
      ) : (
        !props.trouble && <Skeleton className="h-row w-full" />
      )
    }
    {...props}
  />
)
