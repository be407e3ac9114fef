/** Reads a text aloud. It times out, since a browser without a voice never reports the end. */
export const speak = (text: string) =>
  new Promise<void>((done, fail) => {
    if (!('speechSynthesis' in window)) throw new Error('There is no voice here')
    const speech = Object.assign(new SpeechSynthesisUtterance(text), { lang: 'zh-CN' })
    const silent = setTimeout(() => {
      speechSynthesis.cancel()
      fail(new Error('The voice stays silent'))
    }, 5000)
    speech.onstart = () => clearTimeout(silent)
    speech.onend = () => done()
    speech.onerror = ({ error }) => {
      clearTimeout(silent)
      fail(new Error(error))
    }
    speechSynthesis.speak(speech)
  })
