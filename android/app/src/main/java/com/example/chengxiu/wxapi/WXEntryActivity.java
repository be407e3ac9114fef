package com.example.chengxiu.wxapi;

import android.os.Bundle;
import ee.forgr.plugin.capacitor_wechat.WechatResponseActivity;

public class WXEntryActivity extends WechatResponseActivity {

    /** Any app can start it. Without an answer from WeChat it would stay in front of the app, invisible. */
    @Override
    protected void onCreate(Bundle state) {
        super.onCreate(state); // passes the answer on
        finish();
    }
}
