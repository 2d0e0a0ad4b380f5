import { PasswordSettings } from '#client/account/profile/PasswordSettings.tsx'
import { AccountSecurityCenter } from '#client/account/security/AccountSecurityCenter.tsx'

export default function SecuritySettings() {
  return (
    <AccountSecurityCenter>
      {({ hasPassword }, reload) => <PasswordSettings hasPassword={hasPassword} onChanged={reload} />}
    </AccountSecurityCenter>
  )
}
