package com.example.chengxiu.wxapi;

public class WXPayEntryActivity extends ee.forgr.plugin.capacitor_wechat.WechatResponseActivity {}
