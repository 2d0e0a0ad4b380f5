import { AccountSecurityCenter } from '#client/account/security/AccountSecurityCenter.tsx'

export default function SecuritySettings() {
  return <AccountSecurityCenter />
}
