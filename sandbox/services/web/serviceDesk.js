// Stands in for the customer-service vendor's script: it takes named commands and draws the chat in a frame of its own.
// Like real ones it needs a cookie and the storage, which throw in a document without an origin.
;(() => {
  // The first match wins: a question with both 退 and 红包 gets the answer about returns.
  const answers = [
    [/退|换/, '签收后七天内可以在“我的订单”里申请退款或换货，审核通过后原路退回。'],
    [/发货|物流|快递/, '付款后48小时内发货，您可以在订单详情里查看物流。'],
    [/积分|红包|提现/, '您可以在“我的”页面查看余额与积分，提现一般在两小时内到账。'],
  ]
  let ready = () => {}
  const commands = {
    // An id that isn't 32 word characters is ignored, and `ready` is then not called. The arrow
    // function looks `ready` up when the timer fires, so a callback set within those 300 ms still
    // counts.
    entId: id => /^\w{32}$/.test(id) && setTimeout(() => ready(), 300),
    allSet: told => (ready = told),
    startConversation: () => {},
    showPanel: draw,
  }
  function draw() {
    document.cookie = 'visitor=1; SameSite=None; Secure'
    const frame = document.createElement('iframe')
    frame.title = '客服聊天'
    frame.style.cssText = 'position: fixed; inset: 0; width: 100%; height: 100%; border: 0'
    document.body.append(frame)
    // The frame has a document only once it is attached, so the append must come first.
    const panel = frame.contentDocument
    panel.body.innerHTML = `<style>
      body { margin: 0; height: 100vh; display: flex; flex-direction: column; font: 15px/1.5 -apple-system, 'PingFang SC', 'Noto Sans CJK SC', sans-serif; background: #f2f2f2 }
      main { flex: 1; overflow: auto; padding: 16px 12px } p { width: fit-content; max-width: 75%; margin: 0 0 12px; padding: 10px 12px; border-radius: 10px; background: #fff } .mine { margin-left: auto; background: #ffd9d2 }
      form { display: flex; gap: 8px; margin: 0; padding: 8px 12px; background: #fff } input { flex: 1; min-width: 0; height: 40px; padding: 0 12px; border: 0; border-radius: 20px; background: #f4f5f7; font: inherit } button { border: 0; background: none; color: #e8442e; font: inherit }
    </style><main></main><form><input placeholder="请输入您的问题"><button>发送</button></form>`
    const [list, form, field] = ['main', 'form', 'input'].map(name => panel.querySelector(name))
    const storage = frame.contentWindow.localStorage
    // Each entry is `[text, mine]`. The greeting appears when nothing is stored, and is saved
    // along with the first question.
    const said = JSON.parse(storage.getItem('said') ?? '[["您好，我是客服小澄，请问有什么可以帮您？"]]')
    function show([text, mine]) {
      const line = panel.createElement('p')
      line.textContent = text
      if (mine) line.className = 'mine'
      list.append(line)
      list.scrollTop = list.scrollHeight
    }
    // `say(text, true)` stores the visitor's line. The timer passes the answer alone, so `mine` is
    // undefined and the line stays on the left.
    function say(...line) {
      said.push(line)
      storage.setItem('said', JSON.stringify(said))
      show(line)
    }
    said.forEach(show)
    form.addEventListener('submit', event => {
      event.preventDefault()
      const text = field.value.trim()
      if (!text) return
      field.value = ''
      say(text, true)
      const answer = answers.find(([asks]) => asks.test(text))?.[1] ?? '好的，已经为您转接人工客服，请稍等。'
      setTimeout(say, 600, answer)
    })
  }
  // Commands without an entry above are ignored.
  const run = ([name, value]) => commands[name]?.(value)
  // Calls made before this script loaded wait in `a`, each as a name and a value. They are
  // replayed in order once the real function is in place.
  const waiting = window.serviceDesk?.a ?? []
  window.serviceDesk = (...command) => run(command)
  // the callback may be queued after the id
  waiting.forEach(run)
})()
