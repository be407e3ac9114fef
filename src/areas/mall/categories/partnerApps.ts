/** Other makers' apps that the mall links to, by their Android package names. The manifest lists them too. */
export const partnerApps = (
  [
    ['京东好货', 'com.jingdong.app.mall', 'jingdong.png'],
    ['淘宝', 'com.taobao.taobao', 'taobao.jpg'],
    ['天猫', 'com.tmall.wireless', 'tianmaochaoshi.jpeg'],
    ['多多优选', 'com.xunmeng.pinduoduo', 'pdd.jpg'],
    ['饿了么', 'me.ele', 'eleme.png'],
    ['美团外卖', 'com.sankuai.meituan.takeoutnew', 'meituanwiamai.jpg'],
    ['美团', 'com.sankuai.meituan', 'meituan.jpg'],
    ['滴滴出行', 'com.sdu.didi.psnger', 'didi.jpg'],
    ['携程旅行', 'ctrip.android.view', 'xiecheng.png'],
    ['唯品会', 'com.achievo.vipshop', 'weipinghui.jpg'],
  ] as const
).map(([name, packageName, file]) => ({ name, packageName, logo: `zozive_daz/static/goods/shopping/${file}` }))
