import { reactive, ref } from 'vue'
import { isSame } from '@/common/data/current'
import { useKeptForm } from '@/common/data/keptForm'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { useNotice } from '@/common/navigation/notice'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'

/** The company account that a withdrawal is paid into. */
export interface BankAccount {
  company_name: string
  open_bank: string
  bank_no: string
  /** The user's relation to the company. */
  role: string
}

export interface WithdrawalRow {
  order_no: string
  company_name: string
  amount_text: string
  status_text: string
  show_at: string
}

/** What differs between the wallets that can be withdrawn from. */
export interface WithdrawalSource {
  /** What the hint calls the money. */
  name: '余额' | '收益'
  /** The hint for more than there is. */
  tooMuch: string
  /** The account of an earlier request for the company; for an empty name, that of the last request. */
  findAccount: (company: string) => Promise<{ code: number; data: Partial<BankAccount> | null }>
  send: (fields: BankAccount & { amount: string }) => Promise<{ code: number; msg: string }>
  /** Also called after an `await`, so use `usePage().open`. */
  openRecords: () => unknown
  /** Reads the available money again: after a lost reply, and after a refusal, which may mean that there is less. */
  reread?: () => unknown
}

export const accountFields = [
  { name: 'company_name', label: '企业名称', placeholder: '请输入企业名称' },
  { name: 'open_bank', label: '开户行名称', placeholder: '请输入开户行名称' },
  { name: 'bank_no', label: '开户行账号', placeholder: '请输入开户行账号' },
  { name: 'role', label: '与企业关系', placeholder: '股东、法人等' },
] as const

/**
 * The typed amount as the host takes it: "12634.10" → "12634.1". Undefined unless it is a number; how many decimals are
 * allowed is for the host to say.
 */
export const withdrawalAmount = (text: string) =>
  /^(0|[1-9]\d*)(\.\d+)?$/.test(text) ? text.replace(/(\.\d*?)0+$/, '$1').replace(/\.$/, '') : undefined

export function useWithdrawal(source: WithdrawalSource) {
  const page = usePage()
  const notify = useNotice()
  const form = reactive({
    account: { company_name: '', open_bank: '', bank_no: '', role: '' } as BankAccount,
    /** Whose account the fields hold: a company that has just been typed still has to be looked up. */
    holder: '',
  })
  useKeptForm(form)
  const { account } = form
  /** Not kept: the withdrawal may have been sent just before the phone ended the app. */
  const amount = ref('')

  /** What the last lookup has filled in. */
  const known: Partial<BankAccount> = {}
  const typed = () => accountFields.map(({ name }) => account[name] !== (known[name] ?? '') && account[name])

  let latestLookup = 0
  let lookup: Promise<void>
  const lookUp = (company: string) => (lookup = fillIn(company, ++latestLookup))
  async function fillIn(company: string, mine: number) {
    const before = { ...account }
    const { code, data } = await source.findAccount(company)
    if (code !== 200 || mine !== latestLookup) return
    if (account.company_name !== before.company_name) return // it will be looked up under its new name
    const isSameHolder = company === form.holder
    form.holder = data?.company_name || company
    if (!data?.company_name) return
    for (const { name } of accountFields) {
      const found = String(data[name] ?? '')
      // A new account number stays for the same company. Another one's account replaces all but what was typed meanwhile.
      const stays = account[name] !== before[name] || (isSameHolder && account[name])
      if (name === 'company_name' || !stays) account[name] = found
      known[name] = found
    }
  }
  void lookUp(account.company_name)

  /** A company may have been typed just now: until its account has come, the form still holds that of the last one. */
  async function isCurrent() {
    const shown = { ...account }
    await lookup.catch(() => {}).finally(loading())
    return isSame(account, shown) || void toast('收款账户已更新，请核对后再提交')
  }

  const send = sendOnce(source.send)
  const { submit, busy } = useSubmit(
    async () => {
      const empty = accountFields.find(({ name }) => !account[name])
      if (empty) return toast(`请输入${empty.label}`)
      if (!amount.value) return toast('请输入提现金额')
      const wanted = withdrawalAmount(amount.value)
      if (!wanted) return toast('请输入正确的提现金额')
      if (!(await isCurrent())) return
      const { code, msg } = await send({ ...account, amount: wanted }).finally(loading('提现中'))
      if (code !== 200) {
        source.reread?.()
        return toast(msg)
      }
      await notify({ title: '提示', content: '提交成功' })
      await page.close()
    },
    {
      input: typed,
      // The records show whether the request arrived, before the user can send it a second time.
      onLost() {
        source.reread?.()
        source.openRecords()
      },
    },
  )

  return { account, amount, lookUp, submit, busy }
}
