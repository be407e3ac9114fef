package com.example.chengxiu.wxapi;

public class WXEntryActivity extends ee.forgr.plugin.capacitor_wechat.WechatResponseActivity {}
